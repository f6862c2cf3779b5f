#pragma once
// Prepares the windows of running events one by one, so that none of them has to unpack pictures when it opens. When an
// event is over, its pictures leave the memory again.
#include <map>
#include <memory>
#include <string>

#include "events/kit/model/TimedEvent.h"
#include "framework/Manager.h"

namespace Platform {
struct ViewTemplate;
}

namespace Game {

// A registry row for a view that an event needs beside the windows of its EventSetup.
struct EventViewRow {
    std::string path;  // below Prefabs/
    TimedEvent* event;
};

class EventViewCache : public Manager<EventViewCache> {
public:
    void InitImmediately() override;

private:
    void Update();
    bool PrepareIfNew(const TimedEvent& event, const std::string& path);

    std::map<const TimedEvent*, std::map<std::string, std::shared_ptr<ViewTemplate>>> views;  // by event and path
};

}
