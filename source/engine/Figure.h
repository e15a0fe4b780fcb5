#pragma once
#include "engine/Atlas.h"
#include "engine/FigureData.h"
#include "engine/Widget.h"

namespace engine {

// A character made of parts that turn about their joints: the owl, the stork, the dwarf. Its parts and acts are in
// resources/figures/NAME.json. After each act it goes on with its idle one, so that it is never still. A new act begins
// in the pose that the figure has just then. The object's place is between the feet, its height is the widget's. With a
// scale of -1 the figure looks the other way.
class Figure : public Widget {
public:
    Figure();
    void SetFigure(const std::string& name);
    Vector2 Size() const override; // with only one side given, the other follows

    // ---- Acts
    bool Has(const std::string& act) const;
    float Length(const std::string& act) const; // seconds
    void Play(const std::string& act, std::optional<bool> loops = {}); // without `loops`, as the act says
    const std::string& Playing() const { return playing; }
    Event<const std::string&> Completed; // an act without a loop has been played to its end
    Event<const std::string&> Happened;  // an event of an act, such as "release": from then on the game shows the prop
    void SetTalking(bool value);         // its beak moves, whatever else it does
    void SetUnscaled(bool value) { unscaled = value; } // goes on while the game time stands still

    // ---- Parts
    void SetPicture(const std::string& part, const std::string& sprite); // what it wears or carries; empty: as its act says
    Vector2 WorldPlaceOf(const std::string& part) const; // of its joint, as it is now

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnChanged() override;
    void Animate() override;
    bool Prepare() const override;
    void Fill(Mesh& mesh) override;

private:
    struct Joint { float x, y, turn, sx, sy; };
    void Begin(int next, bool asLoop);
    void Advance(float seconds);
    bool RaiseEvents(float from); // false when one of them has begun another act
    void Strike();                // works out the present pose
    void PlaceParts();
    float UnitsPerPixel() const;
    Matrix FromFeet() const; // from the pixels of the drawing into the widget's space
    const FigureData::Picture* Shown(std::size_t part) const; // the part's present picture; none: it isn't seen
    Atlas::Wanted SpriteFor(std::size_t part, const FigureData::Picture& shown) const;
    void FillPart(Mesh& mesh, std::size_t index, const Matrix& feet) const;

    std::string figure, act; // the act is the first one
    bool unscaled = false;

    std::shared_ptr<const FigureData> data;
    std::string asked, playing;
    int current = -1, begun = 0; // the present act, and how many have begun
    bool loops = false, talking = false;
    int hidden = -1; // the part that the game shows in its place; -1: none
    float time = 0, spoken = 0, taken = 0; // seconds; `taken`: since the new act began to take over

    std::vector<FigurePose> pose, former;
    std::vector<Joint> joints;
    std::vector<std::pair<int, std::size_t>> order; // of drawing the parts
    std::vector<std::string> worn;

    BOOST_DESCRIBE_CLASS(Figure, (Widget), (), (), (figure, act, unscaled))
};

}
