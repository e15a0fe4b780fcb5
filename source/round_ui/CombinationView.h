#pragma once
#include "round_ui/PatternView.h"

namespace bingo {

class Game;

// What wins in this round, as a small card beside the others: the room's pattern, or one line after the other. A tap
// explains it.
class CombinationView : public Component {
public:
    void InitializeToStandardMode(const std::vector<BingoLine>& lines, const std::string& gameName);
    void InitializeToSpecialMode(Ref<bingo::Game> room);
    void InitializeToCustomLogic(Ref<bingo::Game> room);
    Event<> RulesAsked; // in a room with rules of its own
    void OnCombinationsButtonClicked();

protected:
    void Update() override;

private:
    Ref<PatternView> pattern;
    Ref<SceneObject> customSign;
    std::vector<BingoLine> combinations; // one after the other; none: the pattern stands
    std::string game;
    bool isCustomLogic = false;
    Ref<bingo::Game> specialGame;
    double shownSince = 0;
    std::size_t shown = 0;
    BOOST_DESCRIBE_CLASS(CombinationView, (Component), (OnCombinationsButtonClicked), (), (pattern, customSign))
};

}
