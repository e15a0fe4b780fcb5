#pragma once
#include "engine/Component.h"

namespace engine {

// Layers by name decide which camera draws what. Objects on "Hidden" are drawn by none.
class Layers {
public:
    static constexpr int Default = 0, Hidden = 1;
    static int Index(const std::string& name); // a new name gets the next place
};

// Sees the panels of its layers. Without any camera, everything but "Hidden" is seen.
class Camera : public Component {
public:
    enum class ClearMode { DepthOnly, SolidColour };
    ClearMode clear = ClearMode::DepthOnly;
    Colour background{31, 22, 84, 255};
    int depth = 0; // later cameras draw over earlier ones

    void SetLayers(std::vector<std::string> value); // none: all
    bool Sees(int layer) const { return seen >> layer & 1; }
    Vector2 WorldToViewport(Vector2 point) const; // 0 to 1 from the lower left

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnChanged() override;

private:
    std::vector<std::string> layers;
    std::uint64_t seen = 0; // a bit for each
    BOOST_DESCRIBE_CLASS(Camera, (Component), (clear, background, depth), (), (layers))
};
BOOST_DESCRIBE_ENUM(Camera::ClearMode, DepthOnly, SolidColour)

}
