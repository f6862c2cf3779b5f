#pragma once
// Looks at the scene from its node's position, straight ahead. The world is seen through the world camera while that is
// switched on, else through the main camera; the interface through the interface camera. Ask for a camera anew each
// time, it may have been replaced.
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

    // Half the height of what is seen, in world units. 0 shows the interface in its own size, as a new camera does.
    float OrthographicSize() const;
    void SetOrthographicSize(float value);
    // World to screen pixels; no camera means the interface as it lies on screen without one.
    static Affine ViewOf(const Camera* camera);

    void OnCreate() override;
    void OnDestroy() override;

private:
    // The newest camera in that role, one that is switched on before others.
    static Camera* Find(Role role);
    Role role = Role::None;
    float size = 0;
};

}
