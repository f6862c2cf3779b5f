#pragma once
// Pictures that fly to where they count. They only show what has already happened: the caller changes what the player
// owns first, and nothing is lost when a flight is cut short.
//
//   UserData::Instance().AddRes(UserData::Coin, 50, reason);
//   FlyObjectManager::Instance().FlyCurrency({UserData::Coin, 50}, cell->Position());
//
// Places are those of the world.
#include <optional>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "services/audio/SoundId.h"

namespace Game {

struct StarsOptions {
    bool playAudio = true;
    int resourceId = -1;                    // chooses the sound
    std::optional<SoundId> specialSoundId;  // plays instead of the resource's sound
};

class FlyObjectManager : public Manager<FlyObjectManager> {
public:
    using Done = Callback<>;

    // ---- Gains. Up to six pictures burst out and curve to the counter, which counts when the first one lands.

    struct Gain {
        ResData res;
        Vec3 from;
        float delay = 0;
        float time = 0.45f, gap = 0.04f;  // seconds on the curve, and between two pictures
        float endScale = 1;
    };
    void FlyCurrency(const ResData& res, Vec3 from, Done done = {}) {
        FlyObject(std::vector{Gain{res, from}}, std::move(done));
    }
    void FlyObject(const std::vector<Gain>& gains, Done done = {});  // together; `done` when all have landed
    void FlyObject(const ResList& gains, Done done = {});  // out of the middle of the screen, one kind after the other

    // Where gains are collected. Screens and features name their places while they live; of those that show, the one
    // named last counts. Without one it is the currency bar.
    void AddTarget(Query<Node*, int /*id*/> find);
    Node* FindTarget(int id) const;

    // ---- Copies of anything

    // Up to six, as gains fly. `landed` is called with the number of each, the first one being 0.
    void FlyObject(const Node& what, int count, Vec3 from, const Node& to, Callback<int /*index*/> landed = {});
    void FlyObject(const Node& what, Vec3 from, Vec3 to, float time, float delay, Done done);  // a single copy
    // An item flies on a bow from that cell of the main board, and swells on its way.
    void FlyObject(int index, int mergeId, Vec3 from, const Node& target, float flyTime, Done done);
    void FlyObjectUpStraight(const Node& what, Vec3 from, Vec3 to, Done done = {});  // up, a moment's rest, and on
    void FlyItem(int id, Vec3 from, Vec3 to, Done done = {});  // in a low arc, as items do on the board
    // Puts an item on the main board and shows how it gets there. False when the board is full.
    bool FlyObjectToBoard(int mergeId, Vec3 from, Done done = {});

    // ---- Effects

    void PlayHintStarsEffect(Vec3 position, const StarsOptions& options = {});
    void PlayNumEffect(Vec3 position, int num);  // "+50" rises and fades
    Node& EffectRoot();                          // lies above all windows

private:
    Node* MakePicture(int id);
    void Fly(const Node& what, const Gain& flight, Vec3 to, Callback<int> landed);
    void Land(int id, Node* target);

    std::vector<Query<Node*, int>> places;
    Ref<Node> effectRoot;
    double lastHintSound = -1;
};

}
