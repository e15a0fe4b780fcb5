#pragma once
#include "engine/Atlas.h"
#include "engine/FigureData.h"
#include "engine/Widget.h"

namespace engine {

// Someone cut out of parts that turn about their joints: the owl, the stork, the dwarf. What it is made of and what it can
// do stands in resources/figures/NAME.json. It plays one act at a time and goes on with its idle one, so that it is never
// still; a new act takes over from the pose in which it finds the figure. The object's place is between its feet, its height
// is the widget's; to look the other way, its object has a scale of -1.
class Figure : public Widget {
public:
    Figure();
    void SetFigure(const std::string& name);
    Vector2 Size() const override; // its own, or what one side of it makes of the other

    // ---- Acts
    bool Has(const std::string& act) const;
    float Length(const std::string& act) const; // seconds
    void Play(const std::string& act, std::optional<bool> loops = {}); // else as the act has it
    const std::string& Playing() const { return playing; }
    Event<const std::string&> Completed; // an act without a loop has been played to its end
    Event<const std::string&> Happened;  // what an act does to the world, "release": its prop is now the game's to show
    void SetTalking(bool value);         // its beak moves, whatever else it does
    void SetUnscaled(bool value) { unscaled = value; } // goes on while the game time stands still

    // ---- Parts
    void SetPicture(const std::string& part, const std::string& sprite); // what it wears or carries there; none: as its act has it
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
    void Strike();                // the pose of now
    void PlaceParts();
    float UnitsPerPixel() const;
    Matrix FromFeet() const; // from the pixels of the drawing into the widget's space
    const FigureData::Picture* Shown(std::size_t part) const; // of its pictures, now; none: it isn't seen
    Atlas::Wanted SpriteFor(std::size_t part, const FigureData::Picture& shown) const;
    void FillPart(Mesh& mesh, std::size_t index, const Matrix& feet) const;

    std::string figure, act; // act: with which it begins
    bool unscaled = false;

    std::shared_ptr<const FigureData> data;
    std::string asked, playing;
    int current = -1, begun = 0; // which act, and how many there have been
    bool loops = false, talking = false;
    int hidden = -1; // of the parts: the game shows it now
    float time = 0, spoken = 0, taken = 0; // seconds; how long the new act has been taking over

    std::vector<FigurePose> pose, former;
    std::vector<Joint> joints;
    std::vector<std::pair<int, std::size_t>> order; // of drawing the parts
    std::vector<std::string> worn;

    BOOST_DESCRIBE_CLASS(Figure, (Widget), (), (), (figure, act, unscaled))
};

}
