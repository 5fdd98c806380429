// Loading these modules defines the bodies of the background tasks, so that the system can hand them locations with no screen alive.
import '@/recording/backgroundLocation';
import '@/recording/explored';
