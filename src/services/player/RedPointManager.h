#pragma once

namespace Game {

enum class RedPointType : int { Theme, Room };
enum class RedPointSubType : int { Theme_Bg, Theme_Face, Theme_Back, Theme_Anim };

// The red dots that say "there is something new here": one for each tab of a panel, and one for each item of a tab.
// They are remembered in the save. A panel's dot is that of its tabs; items do not count.
class RedPointManager {
public:
    static void UpdateRedPoint(RedPointType type, RedPointSubType subType, bool isRed);
    static bool IsRedPoint(RedPointType type);
    static bool IsRedPoint(RedPointType type, RedPointSubType subType);

    // Without an id: of all items that ever had one, whatever their tab.
    static void UpdateChildRedPoint(RedPointType type, RedPointSubType subType, bool isRed, int id = -1);
    static bool IsRedPoint(RedPointType type, RedPointSubType subType, int id);
};

}
