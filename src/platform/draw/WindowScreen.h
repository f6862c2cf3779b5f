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
    // None and a log line when there is no display. Sizes in the desktop's own units. Smooth edges of turned shapes cost
    // memory on the graphics card; without them every pixel is that of a SoftwareScreen.
    static std::unique_ptr<WindowScreen> Open(const std::string& title, int width, int height, bool smoothEdges = true);
    ~WindowScreen();

    void SetIcon(const Texture& picture);
    // Tells Platform::Screen how large the window is now. Call it before a frame is laid out.
    void FollowSize();
    // Puts the list on screen; waits for the display's next picture if it has a rhythm.
    void Show(const DrawList& list, Color background = {0, 0, 0, 1});

    SDL_Window* Window() const;

private:
    struct Card;
    WindowScreen();
    std::shared_ptr<Card> card;
};

}
