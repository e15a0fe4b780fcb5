#include "round_ui/CardsLayoutController.h"
#include "core/AudioManager.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "engine/Json.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(CardsLayoutController);

namespace {

constexpr auto LayoutKey = "LayoutAspectRatioType";
constexpr float FlyFrom = -1400;

struct Place { float x, y, scale; };
Place WidePlace(int card, int count) { return {(float(card) - float(count - 1) / 2) * 912, -24, 0.9f}; }
Place TallPlace(int card, int count) { return {(float(card) - float(count - 1) / 2) * 612, 68, 0.92f}; }

}

void CardsLayoutController::OnCreated()
{
    if(PersistenceManager::GetString(LayoutKey, "") == EnumName(LayoutAspectRatioType::OneLine)) layout = LayoutAspectRatioType::OneLine;
    lines->Centred.Add(this, &CardsLayoutController::OnCentred);
}

void CardsLayoutController::BeginGame(Ref<BingoRound> newRound, const Template<BingoCardView>& wide, const Template<BingoCardView>& tall)
{
    round = newRound;
    widePrefab = wide;
    tallPrefab = tall;
    line = 0;
    ShowCards(true);
}

void CardsLayoutController::Clear()
{
    for(auto& card : cards) if(card) card->Destroy();
    cards.clear();
}

bool CardsLayoutController::IsNarrow() const
{
    return round && round->Cards().size() > MostWideCards && layout == LayoutAspectRatioType::TwoLine;
}

void CardsLayoutController::ShowCards(bool flyIn)
{
    Clear();
    int count = int(round->Cards().size());
    for(int i = 0; i < count; ++i) {
        int inLine = i % MostWideCards, ofLine = std::min(MostWideCards, count - (i - inLine));
        auto place = IsNarrow() ? TallPlace(i, count) : WidePlace(inLine, ofLine);
        auto card = AddChild(IsNarrow() ? tallPrefab : widePrefab, lines->Owner().Children()[IsNarrow() ? 0 : std::size_t(i / MostWideCards)]);
        card->Owner().SetScale(place.scale);
        card->Owner().SetPosition({place.x, place.y + (flyIn ? FlyFrom : 0)});
        if(flyIn) PositionTween::Begin(card->Owner(), 0.5f, {place.x, place.y}, 0.08f * float(i))->SetEase(Ease::Back);
        card->MagicBallDropped.Add(this, &CardsLayoutController::OnMagicBallDropped);
        card->BeginGame(i, *round);
        cards.push_back(card);
    }
    cardsView->SetEnabled(count > MostWideCards && !IsNarrow());
    MoveTo(IsNarrow() ? 0 : line, true);
    ShowButtons();
    LayoutChanged();
}

void CardsLayoutController::OnLayoutClick()
{
    if(!round || !round->InPlay()) return;
    layout = layout == LayoutAspectRatioType::OneLine ? LayoutAspectRatioType::TwoLine : LayoutAspectRatioType::OneLine;
    PersistenceManager::SetString(LayoutKey, EnumName(layout));
    PersistenceManager::Save();
    AudioManager::PlaySound("StandardButtonClick");
    ShowCards(false);
}

void CardsLayoutController::MoveTo(int newLine, bool instantly)
{
    lines->CentreOn(lines->Owner().Children()[std::size_t(newLine)], instantly);
}

void CardsLayoutController::OnCentred(SceneObject* centred)
{
    line = centred == lines->Owner().Children().front().Get() ? 0 : 1;
    ShowButtons();
}

void CardsLayoutController::ShowButtons()
{
    bool hasMore = round && round->Cards().size() > MostWideCards;
    layoutButton->SetActive(hasMore);
    layoutButton->SetPosition({IsNarrow() ? 990.f : 850.f, -624});
    layoutIcon->SetPicture(IsNarrow() ? "icon_two_lines" : "icon_one_line");
    toTopButton->SetActive(hasMore && !IsNarrow() && line == 1);
    toBottomButton->SetActive(hasMore && !IsNarrow() && line == 0);
}

}
