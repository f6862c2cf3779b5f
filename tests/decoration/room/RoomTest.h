#pragma once
// Base of tests that play in the rooms.
#include "GameTest.h"
#include "decoration/room/model/RoomManager.h"
#include "tutorial/story/StorySubSystem.h"

class RoomTest : public GameTest {
protected:
    using Status = Game::RoomItem::Status;
    static constexpr int Kitchen = 801, Bedroom = 802, Bakery = 803, ClockShop = 804, Barn = 78903;

    // Returns at home in the kitchen, past the tutorial and the opening story.
    void ArriveInKitchen(Network network = Network::None) {
        StartGame(network);
        Play("option guide-finish", "option rooms", "run 1", "option home", "until room = 801", "run 0.5");
    }

    static void SkipRoomStories() {
        for (int room : {Kitchen, Bedroom, Bakery, ClockShop, Barn})
            for (int part : {101, 201, 301}) Game::StorySubSystem::Instance().MarkStoryAsFinished(room * 1000 + part);
    }

    static Game::RoomManager& Rooms() { return Game::RoomManager::Instance(); }
    static Game::Room& Entered() { return *Rooms().CurrentInRoom(); }
    static Game::RoomData& Saved() { return Entered().Data(); }
    static Game::RoomNode& Place(int nodeId) { return *Entered().GetNode(nodeId); }
    static std::string ShownAt(int nodeId) { return Place(nodeId).CurrentItem()->Id(); }

    static void Decorate(int nodeId, int style, Game::RoomData::Paid paid = Game::RoomData::Paid::Price) {
        Saved().UnLockNextNode(nodeId, paid);
        Saved().SetSelectId(nodeId, std::to_string(nodeId) + "_" + std::to_string(style));
        Entered().GetItem(nodeId);
    }
};
