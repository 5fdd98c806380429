// Loading these modules defines the bodies of the background tasks, so that the system can hand them locations with no screen
// alive, and whoever follows a tour from home goes on seeing it.
import '@/recording/background/backgroundLocation';
import '@/recording/explored/explored';
import '@/party/watch/watchStore';
