import configPlugins from 'expo/config-plugins.js';

const { withGradleProperties } = configPlugins;

/** Gives Gradle what a release build of this many modules needs: with the template's values, its lint step runs out of memory. */
export default function withBuildMemory(config) {
  return withGradleProperties(config, (properties) => {
    const memory = properties.modResults.find(({ key }) => key === 'org.gradle.jvmargs');
    memory.value = '-Xmx4096m -XX:MaxMetaspaceSize=1024m';
    return properties;
  });
}
