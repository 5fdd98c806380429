package com.kelvaron.nativemem

import android.app.ActivityManager
import android.content.Context
import android.os.Debug
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

private const val UNKNOWN = -1

/** The memory of the app's process and of the phone. All sizes in KB. */
class NativeMemModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("NativeMem")

    Function("gc") {
      Runtime.getRuntime().gc()
    }

    Function("snapshot") {
      val process = Debug.MemoryInfo().also { Debug.getMemoryInfo(it) }
      val system = systemMemory()
      val jvm = Runtime.getRuntime()
      mapOf(
        "heapAllocKb" to kb(Debug.getNativeHeapAllocatedSize()),
        "totalPssKb" to process.totalPss,
        "graphicsKb" to (process.getMemoryStat("summary.graphics")?.toIntOrNull() ?: UNKNOWN),
        "jvmUsedKb" to kb(jvm.totalMemory() - jvm.freeMemory()),
        "sysAvailKb" to (system?.let { kb(it.availMem) } ?: UNKNOWN),
        "sysLowMem" to (system?.lowMemory ?: false)
      )
    }
  }

  private fun systemMemory(): ActivityManager.MemoryInfo? {
    val manager = appContext.reactContext?.getSystemService(Context.ACTIVITY_SERVICE) as? ActivityManager ?: return null
    return ActivityManager.MemoryInfo().also { manager.getMemoryInfo(it) }
  }

  private fun kb(bytes: Long): Int = (bytes / 1024).toInt()
}
