#pragma once
// The game's window and its renderer. The program owns one and passes it each new DrawList. Without a graphics card it
// renders through a SoftwareScreen.
#include <functional>
#include <memory>
#include <string>

#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

struct SDL_Window;

namespace Platform {

class DrawList;

class WindowScreen {
public:
    // Opens the window, or returns null if there is no display. Sizes are in desktop units; a window too tall for the
    // desktop is scaled down. `smoothEdges` turns on anti-aliasing, which costs video memory; without it the output
    // equals that of SoftwareScreen.
    static std::unique_ptr<WindowScreen> Open(const std::string& title, int width, int height, bool smoothEdges = true);
    ~WindowScreen();

    void SetIcon(const Sprite& picture);
    // Reports the window's size to Platform::Screen. Call it before laying out a frame. A window wider than `widest`
    // times its height is pillarboxed.
    void FollowSize(float widest = 100);
    // Sets what draws the margins of a pillarboxed window, into a list as large as the whole window. It is called again
    // only when that changes its size.
    void SetMargins(std::function<void(DrawList&, Vec2 size)> draw);
    // Presents the list, waiting for vertical sync if there is one. The background colour fills bare margins.
    void Show(const DrawList& list, Color background = {0, 0, 0, 1});

    SDL_Window* Window() const;

private:
    struct Gpu;
    WindowScreen();
    std::shared_ptr<Gpu> gpu;
};

}
