#include "platform/draw/WindowScreen.h"

#include <SDL.h>

#include <atomic>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <filesystem>
#include <mutex>
#include <utility>

#include "platform/core/Log.h"
#include "platform/core/Threads.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/software/Scanline.h"
#include "platform/draw/software/SoftwareScreen.h"
#include "platform/scene/Screen.h"
#include "platform/scene/Tree.h"

namespace Platform {

namespace {

// GPUs disagree about pixels whose centre lies exactly on an edge, and some round to sixteenths of a pixel. Such edges
// are nudged so that a shape covers the same pixels everywhere.
float Settle(float at) {
    float middle = std::floor(at) + 0.5f;
    return std::abs(at - middle) < 1.f / 32 ? middle - 1.f / 16 : at;
}

// Textures can be released on any thread, but only the main thread may free them on the GPU.
struct Given {
    std::mutex lock;
    std::vector<SDL_Texture*> textures;
};

// A texture on the GPU, with one copy for each mip level in use.
struct Uploaded {
    std::weak_ptr<Given> given;
    int generation = 0;
    std::vector<SDL_Texture*> levels;
    bool isReading = false;  // a worker reads the pixels again for a further level
    bool Has(int number) const { return number < std::ssize(levels) && levels[number]; }
    ~Uploaded() {
        auto to = given.lock();
        if (!to) return;
        std::lock_guard guard(to->lock);
        to->textures.insert(to->textures.end(), levels.begin(), levels.end());
    }
};

void Upload(SDL_Texture* texture, const Texture::Level& level, Texture::Box part) {
    part.right = std::min(part.right, level.width);
    part.bottom = std::min(part.bottom, level.height);
    if (part.IsEmpty()) return;
    SDL_Rect rect{part.left, part.top, part.right - part.left, part.bottom - part.top};
    SDL_UpdateTexture(texture, &rect, level.pixels + (size_t(part.top) * level.width + part.left) * 4, level.width * 4);
}

bool MayHaveCard() {
    if (SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return true;
    std::error_code ignored;
    for (const char* device : {"/dev/dri", "/dev/nvidiactl", "/dev/dxg"})
        if (std::filesystem::exists(device, ignored)) return true;
    return false;
}

// Detects software OpenGL, which is several times slower than SoftwareScreen. An explicitly requested renderer is
// always used.
bool IsRealCard(SDL_Renderer* renderer) {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    if (info.flags & SDL_RENDERER_SOFTWARE) return false;
    if (SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return true;
    constexpr unsigned nameOfTheCard = 0x1F01;
    auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* name = getString ? getString(nameOfTheCard) : nullptr;
    for (const char* computed : {"llvmpipe", "softpipe", "SwiftShader"})
        if (name && std::strstr(name, computed)) return false;
    return true;
}

uint32_t Pack(Color color) {
    auto part = [](float value) { return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
    return part(color.r) | part(color.g) << 8 | part(color.b) << 16 | 0xFF000000;
}

// SDL converts a pixel at a time, so the format of most windows has a loop of its own.
void CopyToSurface(const uint32_t* source, int sourceWidth, SDL_Surface& surface, const SDL_Rect& rect) {
    const uint32_t format = surface.format->format;
    auto* target = static_cast<char*>(surface.pixels) + rect.y * surface.pitch + rect.x * surface.format->BytesPerPixel;
    if (format != SDL_PIXELFORMAT_XRGB8888 && format != SDL_PIXELFORMAT_ARGB8888) {
        SDL_ConvertPixels(rect.w, rect.h, SDL_PIXELFORMAT_RGBA32, source, sourceWidth * 4, format, target,
                          surface.pitch);
        return;
    }
    for (int y = 0; y < rect.h; ++y, source += sourceWidth, target += surface.pitch)
        Scanline::CopyBlueFirst(reinterpret_cast<uint32_t*>(target), source, rect.w);
}

}

struct WindowScreen::Gpu {
    SDL_Window* window = nullptr;
    bool isShown = false;
    SDL_Renderer* renderer = nullptr;
    SDL_BlendMode normal = SDL_BLENDMODE_BLEND, add = SDL_BLENDMODE_ADD;
    std::atomic<int> generation = 0;  // counts device resets
    std::shared_ptr<Given> given = std::make_shared<Given>();

    SDL_Rect place{};  // of the game's screen in the window, pixels

    std::unique_ptr<SoftwareScreen> software;  // instead of a graphics card
    std::atomic<bool> isExposed = true;        // the window may have lost its pixels
    uint32_t margins = 0;                      // their colour in the window
    int shownAt = 0;                           // the width of the left one
    std::function<void(DrawList&, Vec2)> drawMargins;
    DrawList scenery;  // in the margins
    Vec2 scenerySize;

    // Textures whose pixels the card has now, with the number of the picture that needed them.
    struct Copied {
        std::weak_ptr<const Texture> texture;
        int picture;
    };
    std::deque<Copied> copied;
    int pictures = 0, shownGeneration = 0;

    // One GPU submission: consecutive triangles with the same texture and mip level.
    std::vector<SDL_Vertex> vertices;

    ~Gpu() {
        SDL_DelEventWatch(Watch, this);
        given.reset();
        Close();
    }

    // Hidden until there is something to see; it may also turn out that another kind of window is needed.
    void MakeWindow(const std::string& title, int width, int height) {
        window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                  SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
    }

    void Close() {
        if (renderer) SDL_DestroyRenderer(renderer);
        if (window) SDL_DestroyWindow(window);
        renderer = nullptr;
        window = nullptr;
    }

    bool Open(const std::string& title, int width, int height, bool smoothEdges) {
        // Rotated shapes are anti-aliased if the GPU supports it.
        for (int samples : {smoothEdges ? 4 : 0, 0}) {
            if (!MayHaveCard()) break;  // asking SDL would take a third of a second
            SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
            SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
            MakeWindow(title, width, height);
            if (window) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
            if (renderer) break;
            Close();
        }
        if (renderer && IsRealCard(renderer)) return true;
        Close();
        // Otherwise SDL would present the image through software OpenGL.
        if (std::string_view(SDL_GetCurrentVideoDriver()) == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        MakeWindow(title, width, height);
        software = std::make_unique<SoftwareScreen>(width, height);
        return window && SDL_GetWindowSurface(window);
    }

    static int Watch(void* self, SDL_Event* event) {
        if (event->type == SDL_RENDER_DEVICE_RESET) ++static_cast<Gpu*>(self)->generation;
        if (event->type == SDL_WINDOWEVENT) static_cast<Gpu*>(self)->isExposed = true;
        return 1;
    }

    void FreeGiven() {
        std::lock_guard guard(given->lock);
        for (SDL_Texture* texture : given->textures) SDL_DestroyTexture(texture);
        given->textures.clear();
    }

    // Returns the copies on this card, or null if it has none or has lost them.
    std::shared_ptr<Uploaded> CopiesOf(const Texture& texture) const {
        auto uploaded = std::static_pointer_cast<Uploaded>(texture.uploaded);
        return uploaded && uploaded->given.lock() == given && uploaded->generation == generation ? uploaded : nullptr;
    }

    // Without its pixels a texture is drawn from the nearest level that the card has, until a worker has read them
    // again.
    int AvailableLevel(const TexturePtr& texture, int needed) {
        if (texture->HasPixels()) return needed;
        const std::shared_ptr<Uploaded> uploaded = CopiesOf(*texture);
        if (!uploaded || uploaded->Has(needed)) return needed;
        if (!std::exchange(uploaded->isReading, true))
            RunOnWorker([texture] {
                texture->Pixels();
                RunOnMain(Tree::MarkDirty);
            });
        int nearest = -1;
        for (int i = 0; i < std::ssize(uploaded->levels); ++i)
            if (uploaded->Has(i) && (nearest < 0 || std::abs(i - needed) < std::abs(nearest - needed))) nearest = i;
        return nearest < 0 ? needed : nearest;
    }

    SDL_Texture* TextureFor(const TexturePtr& shared, int number) {
        const Texture& texture = *shared;
        std::shared_ptr<Uploaded> uploaded = CopiesOf(texture);
        if (!uploaded) {
            uploaded = std::make_shared<Uploaded>();
            uploaded->given = given;
            uploaded->generation = generation;
            texture.uploaded = uploaded;
            texture.changed.clear();
        }
        for (Texture::Box part : std::exchange(texture.changed, {}))
            for (int i = 0; i < static_cast<int>(uploaded->levels.size()); ++i) {
                if (uploaded->levels[i]) Upload(uploaded->levels[i], texture.GetLevel(i), part);
                part = {part.left / 2, part.top / 2, (part.right + 1) / 2, (part.bottom + 1) / 2};
            }

        if (static_cast<int>(uploaded->levels.size()) <= number) uploaded->levels.resize(number + 1);
        SDL_Texture*& made = uploaded->levels[number];
        if (!made) {
            Texture::Level level = texture.GetLevel(number);
            made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, level.width,
                                     level.height);
            if (!made) {
                Log::Error("The graphics gpu takes no texture of {0} x {1}: {2}", level.width, level.height,
                           SDL_GetError());
                return nullptr;
            }
            SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
            Upload(made, level, {0, 0, level.width, level.height});
            copied.push_back({shared, pictures});
            uploaded->isReading = false;
        }
        return made;
    }

    void Flush(const DrawCall& call, int level) {
        if (vertices.empty()) return;
        SDL_Texture* texture = call.texture ? TextureFor(call.texture, level) : nullptr;
        SDL_BlendMode blend = call.blend == Blend::Add ? add : normal;
        if (texture)
            SDL_SetTextureBlendMode(texture, blend);
        else
            SDL_SetRenderDrawBlendMode(renderer, blend);
        if (texture || !call.texture)
            SDL_RenderGeometry(renderer, texture, vertices.data(), static_cast<int>(vertices.size()), nullptr, 0);
        vertices.clear();
    }

    void Draw(const DrawList& list, const DrawCall& call, int height) {
        if (call.clipped) {
            auto pixel = [](float at) { return static_cast<int>(std::ceil(at - 0.5f)); };
            SDL_Rect clip{pixel(call.clip.x), pixel(height - call.clip.Top()), 0, 0};
            clip.w = pixel(call.clip.Right()) - clip.x;
            clip.h = pixel(height - call.clip.y) - clip.y;
            if (clip.w <= 0 || clip.h <= 0) return;
            SDL_RenderSetClipRect(renderer, &clip);
        } else {
            SDL_RenderSetClipRect(renderer, nullptr);
        }

        int level = 0, wanted = 0;
        Vec2 scale{1, 1};  // a smaller copy of odd size reaches a little further than the original
        for (uint32_t i = 0; i + 2 < call.indexCount; i += 3) {
            const uint32_t* index = list.Indices().data() + call.firstIndex + i;
            const DrawVertex* corners[] = {&list.Vertices()[index[0]], &list.Vertices()[index[1]],
                                           &list.Vertices()[index[2]]};
            int needed = call.texture ? LevelFor(*call.texture, *corners[0], *corners[1], *corners[2]) : 0;
            if (needed != wanted || i == 0) {
                wanted = needed;
                if (call.texture) needed = AvailableLevel(call.texture, needed);
            } else {
                needed = level;
            }
            if (needed != level) {
                Flush(call, level);
                level = needed;
                Texture::Level size = call.texture->SizeOfLevel(level);
                float share = 1.f / static_cast<float>(1 << level);
                scale = {call.texture->Width() * share / size.width, call.texture->Height() * share / size.height};
            }
            for (const DrawVertex* corner : corners) {
                uint32_t c = corner->color;
                vertices.push_back({{Settle(corner->position.x), Settle(height - corner->position.y)},
                                    {uint8_t(c), uint8_t(c >> 8), uint8_t(c >> 16), uint8_t(c >> 24)},
                                    {corner->texel.x * scale.x, corner->texel.y * scale.y}});
            }
        }
        Flush(call, level);
    }

    // A card that was lost has lost its copies too. Workers read the pixels again side by side.
    void ReadLostTextures(const DrawList& list) {
        if (std::exchange(shownGeneration, generation.load()) == generation) return;
        for (const DrawCall& call : list.Calls())
            if (call.texture && !call.texture->HasPixels())
                RunOnWorker([texture = call.texture] { texture->Pixels(); });
    }

    // Most pictures of a texture soon need the same levels and colours, so its pixels stay a little longer.
    void DropCopied() {
        constexpr int Kept = 10;
        for (++pictures; !copied.empty() && copied.front().picture + Kept < pictures; copied.pop_front())
            if (auto texture = copied.front().texture.lock()) texture->DropPixels();
    }

    // Returns whether there is anything in the margins.
    bool FollowMargins() {
        const Vec2 size{static_cast<float>(place.w + 2 * place.x), static_cast<float>(place.h)};
        if (place.x <= 0 || !drawMargins) return false;
        if (std::exchange(scenerySize, size) == size) return true;
        scenery.Clear();
        drawMargins(scenery, size);
        scenery.Batch();
        return true;
    }

    void Show(const DrawList& list, Color background) {
        FreeGiven();
        uint32_t color = Pack(background);
        SDL_RenderSetViewport(renderer, nullptr);
        SDL_RenderSetClipRect(renderer, nullptr);
        SDL_SetRenderDrawColor(renderer, uint8_t(color), uint8_t(color >> 8), uint8_t(color >> 16), 255);
        SDL_RenderClear(renderer);
        if (FollowMargins()) {
            for (const DrawCall& call : scenery.Calls()) Draw(scenery, call, place.h);
            SDL_RenderSetClipRect(renderer, nullptr);
            SDL_RenderFillRect(renderer, &place);  // the game need not fill its screen
        }
        if (place.x > 0) SDL_RenderSetViewport(renderer, &place);
        ReadLostTextures(list);
        for (const DrawCall& call : list.Calls()) Draw(list, call, place.h);
        SDL_RenderPresent(renderer);
        DropCopied();
    }

    void ShowComputed(const DrawList& list, Color background) {
        SDL_Surface* surface = SDL_GetWindowSurface(window);
        if (!surface || surface->w < place.x + place.w || surface->h < place.h) return;  // it is just changing its size
        if (software->Width() != place.w || software->Height() != place.h) software->SetSize(place.w, place.h);
        std::vector<Texture::Box> changed = software->Update(list, background);
        uint32_t color = Pack(background);
        bool isWhole = isExposed.exchange(false) || color != margins || place.x != shownAt;
        if (isWhole) {
            SDL_FillRect(surface, nullptr,
                         SDL_MapRGB(surface->format, uint8_t(color), uint8_t(color >> 8), uint8_t(color >> 16)));
            if (FollowMargins()) {
                SoftwareScreen whole(surface->w, place.h);
                whole.Clear(background);
                whole.Draw(scenery);
                CopyToSurface(whole.Pixels().data(), surface->w, *surface, {0, 0, surface->w, place.h});
            }
            changed = {{0, 0, place.w, place.h}};
            margins = color, shownAt = place.x;
        }
        std::vector<SDL_Rect> rects;
        for (const Texture::Box& box : changed) {
            SDL_Rect rect{place.x + box.left, box.top, box.right - box.left, box.bottom - box.top};
            CopyToSurface(&software->Pixels()[box.top * place.w + box.left], place.w, *surface, rect);
            rects.push_back(rect);
        }
        if (isWhole)
            SDL_UpdateWindowSurface(window);
        else if (!rects.empty())
            SDL_UpdateWindowSurfaceRects(window, rects.data(), static_cast<int>(rects.size()));
    }
};

WindowScreen::WindowScreen() : gpu(std::make_shared<Gpu>()) {}
WindowScreen::~WindowScreen() = default;

std::unique_ptr<WindowScreen> WindowScreen::Open(const std::string& title, int width, int height, bool smoothEdges) {
    // Left to itself SDL would draw into memory that nobody sees when there is no display.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, std::getenv("XDG_RUNTIME_DIR") ? "x11,wayland,KMSDRM" : "x11,KMSDRM",
                            SDL_HINT_DEFAULT);
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());  // the desktop lists it beside the volume
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        Log::Info("There is no display: {0}", SDL_GetError());
        return nullptr;
    }
    constexpr int titleBar = 60;
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) == 0 && desktop.h > titleBar && height > desktop.h - titleBar) {
        width = width * (desktop.h - titleBar) / height;
        height = desktop.h - titleBar;
    }
    std::unique_ptr<WindowScreen> screen(new WindowScreen);
    Gpu& gpu = *screen->gpu;
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // or long words that are being composed come in pieces
    if (!gpu.Open(title, width, height, smoothEdges)) {
        Log::Error("No window can be opened: {0}", SDL_GetError());
        return nullptr;
    }
    SDL_AddEventWatch(Gpu::Watch, &gpu);
    gpu.normal =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    gpu.add = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD,
                                         SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD);
    screen->FollowSize();
    return screen;
}

SDL_Window* WindowScreen::Window() const {
    return gpu->window;
}

void WindowScreen::SetIcon(const Sprite& picture) {
    const Texture& texture = *picture.texture;
    int left = static_cast<int>(picture.pixels.x), top = static_cast<int>(picture.pixels.y),
        pitch = texture.Width() * 4;
    auto* pixels = const_cast<uint8_t*>(texture.Pixels().data()) + size_t(top) * pitch + left * 4;
    // Window systems expect straight alpha; a premultiplied icon only has slightly darker edges.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels, static_cast<int>(picture.pixels.width),
                                           static_cast<int>(picture.pixels.height), 32, pitch, SDL_PIXELFORMAT_RGBA32);
    if (surface) SDL_SetWindowIcon(gpu->window, surface);
    SDL_FreeSurface(surface);
}

void WindowScreen::SetMargins(std::function<void(DrawList&, Vec2 size)> draw) {
    gpu->drawMargins = std::move(draw);
    gpu->scenerySize = {};
    gpu->isExposed = true;
}

void WindowScreen::FollowSize(float widest) {
    int width = 0, height = 0;
    SDL_GetWindowSizeInPixels(gpu->window, &width, &height);
    if (width <= 0 || height <= 0) return;
    int used = std::min(width, std::max(static_cast<int>(std::ceil(static_cast<float>(height) * widest)), 1));
    used += (width - used) % 2;  // both margins are equal
    gpu->place = {(width - used) / 2, 0, used, height};
    float dpi = 0;
    if (SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(gpu->window), 0), &dpi, nullptr, nullptr) == 0)
        Screen::SetDpi(dpi);
    Screen::SetSize(used, height);
}

void WindowScreen::Show(const DrawList& list, Color background) {
    if (gpu->software)
        gpu->ShowComputed(list, background);
    else
        gpu->Show(list, background);
    // Only now, so that nobody sees it empty; and only once, or a window that the player has put away comes back.
    if (!std::exchange(gpu->isShown, true)) SDL_ShowWindow(gpu->window);
}

}
