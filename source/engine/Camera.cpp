/*
 * Turns layer names into bits and keeps a mask of the layers that a camera sees. The mask is built
 * before the camera joins the screen, and again by SetLayers. All cameras share one table of
 * names.
 */
#include "engine/Camera.h"
#include "engine/Class.h"
#include "engine/Screen.h"

namespace engine {

REGISTER(Camera);

int Layers::Index(const std::string& name)
{
    static std::vector<std::string> names{"Default", "Hidden", "UI", "LoadingScreen"};
    auto found = std::find(names.begin(), names.end(), name);
    if(found != names.end()) return int(found - names.begin());
    // The masks have 64 bits, one for each place.
    if(names.size() == 64) throw std::runtime_error(fmt::format("there is no room for another layer: {}", name));
    names.push_back(name);
    return int(names.size()) - 1;
}

void Camera::OnEnabled()
{
    Camera::OnChanged();
    screen.Add(this);
}

void Camera::OnDisabled() { screen.Remove(this); }

void Camera::OnChanged()
{
    seen = layers.empty() ? ~0ull : 0;
    for(auto& name : layers) seen |= 1ull << Layers::Index(name);
    // Cleared last, so that neither an empty list nor the name "Hidden" itself can let it through.
    seen &= ~(1ull << Layers::Hidden);
}

void Camera::SetLayers(std::vector<std::string> value)
{
    layers = std::move(value);
    Camera::OnChanged();
}

Vector2 Camera::WorldToViewport(Vector2 point) const { return {point.x / screen.Size().x + 0.5f, point.y / screen.Size().y + 0.5f}; }

}
