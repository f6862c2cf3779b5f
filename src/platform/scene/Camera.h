#pragma once
// An orthographic camera at its node's position. The world is drawn by the world camera while that is enabled,
// otherwise by the main camera; the UI is drawn by the interface camera. Do not cache a camera: it may be replaced.
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Platform {

class Camera : public Component {
public:
    enum class Role : uint8_t { None, Main, World, Interface };
    static Camera* Main() { return Find(Role::Main); }
    static Camera* World() { return Find(Role::World); }
    static Camera* Interface() { return Find(Role::Interface); }

    Role GetRole() const { return role; }
    void SetRole(Role value);

    // Half the visible height in world units. The default, 0, shows the UI at its native size.
    float OrthographicSize() const;
    void SetOrthographicSize(float value);
    // Returns the transform from world space to screen pixels. A null camera gives the default UI transform.
    static Affine ViewOf(const Camera* camera);

    void OnCreate() override;
    void OnDestroy() override;

private:
    // Returns the newest camera with that role, preferring enabled ones.
    static Camera* Find(Role role);
    Role role = Role::None;
    float size = 0;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::Camera>();
