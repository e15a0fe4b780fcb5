#pragma once
#include "round_ui/PatternView.h"

namespace bingo {

class Game;

// A small card that shows what wins in this round: the room's pattern, or all lines in turn. A tap explains it.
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
    std::vector<BingoLine> combinations; // shown in turn; empty: the pattern stays
    std::string game;
    bool isCustomLogic = false;
    Ref<bingo::Game> specialGame;
    double shownSince = 0;
    std::size_t shown = 0;
    BOOST_DESCRIBE_CLASS(CombinationView, (Component), (OnCombinationsButtonClicked), (), (pattern, customSign))
};

}
