#pragma once
namespace Game {

// Development builds bring their own game server and resource server, in this process, unless the build's settings name
// others. What they know lies in the data folder.
void StartLocalServers();
void StopLocalServers();

}
