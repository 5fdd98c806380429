import configPlugins from 'expo/config-plugins.js';

const { AndroidConfig, withGradleProperties } = configPlugins;
const { updateAndroidBuildProperty } = AndroidConfig.BuildProperties;

/** Gives Gradle what a release build of this many modules needs: with the template's values, its lint step runs out of memory. */
export default function withBuildMemory(config) {
  return withGradleProperties(config, (properties) => {
    updateAndroidBuildProperty(properties.modResults, 'org.gradle.jvmargs', '-Xmx4096m -XX:MaxMetaspaceSize=1024m');
    return properties;
  });
}
