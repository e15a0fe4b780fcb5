/*
 * Maps a clicked button to its position in the row and restyles the whole row for it. Listeners
 * get that position through Shown, after the tabs have their new look.
 */
#include "ui/Tabs.h"
#include "core/AudioManager.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Label.h"

namespace bingo {

REGISTER(Tabs);

void Tabs::OnTabClick()
{
    AudioManager::PlaySound("TabClick");
    Show(int(std::ranges::find(buttons, Button::Executing()->Get<Sprite>()) - buttons.begin()));
}

void Tabs::Show(int tab)
{
    for(int i = 0; i < int(buttons.size()); ++i) {
        auto& button = *buttons[std::size_t(i)];
        button.SetPicture(i == tab ? "tab_on" : "tab_off");
        button.SetDepth(i == tab ? 1 : -1);
        button.GetBelow<Label>()->SetStyle(i == tab ? "paper" : "night");
    }
    Shown(tab);
}

}
