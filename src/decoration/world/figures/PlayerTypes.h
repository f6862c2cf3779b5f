#pragma once
#include <string>

namespace Game {

enum class PlayerType { None = -1, Chief, Dog, Hero, Count };  // June, Button, Tomas
constexpr PlayerType AllPlayers[] = {PlayerType::Chief, PlayerType::Dog, PlayerType::Hero};

enum class ActionName { Idle, Happy, Walk, Sit, Surprise, Bbq };
enum class PlayerStatusType { None, Fade, AutoFade, PlayAnim, Idle, Walk };

// What a character's state is to do. Each kind reads only its own members.
struct PlayerStatusParams {
    bool isShow = false, isAnim = false;  // Fade, AutoFade, Walk
    float animTime = 0;
    std::string animName;  // PlayAnim
    int playNum = 1;
};

}
