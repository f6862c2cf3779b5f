#pragma once
// The window that players see, and the graphics card behind it. The program makes one and shows it every new DrawList.
// A machine without a graphics card gets the same pictures from a SoftwareScreen.
#include <memory>
#include <string>

#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

struct SDL_Window;

namespace Platform {

class DrawList;

class WindowScreen {
public:
    // None when there is no display. Sizes in the desktop's own units; a window that is too high for it gets smaller in
    // its shape. Smooth edges of turned shapes cost memory on the graphics card; without them every pixel is that of a
    // SoftwareScreen.
    static std::unique_ptr<WindowScreen> Open(const std::string& title, int width, int height, bool smoothEdges = true);
    ~WindowScreen();

    void SetIcon(const Sprite& picture);
    // Tells Platform::Screen how large the window is now. Call it before a frame is laid out. A window wider than
    // `widest` times its height has margins at its sides.
    void FollowSize(float widest = 100);
    // Puts the list on screen; waits for the display's next picture if it has a rhythm. The background fills the
    // margins.
    void Show(const DrawList& list, Color background = {0, 0, 0, 1});

    SDL_Window* Window() const;

private:
    struct Card;
    WindowScreen();
    std::shared_ptr<Card> card;
};

}
