/*
 * Shows a picture for a quest or a room, from a downloaded pack if there is one and otherwise from
 * the pictures at hand. Show keeps the request and puts up the splash until the queue reports the
 * pack; without a pack it goes straight to Place. The other methods only choose the pack and the
 * names.
 */
#include "progression/QuestPicture.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "core/Logger.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "progression/QuestManager.h"

namespace bingo {

REGISTER(QuestPicture);
REGISTER(QuestPortraitView);
REGISTER(QuestSettingsButtonView);

void QuestPicture::Show(const std::string& url, const std::vector<std::string>& newAssets, const std::string& newPicture)
{
    if(made) made->Destroy();
    // Show may be called again, and the handler would otherwise stay on the old queue or be added
    // twice.
    if(queue) queue->Loaded.Remove(this, &QuestPicture::OnPackLoaded);
    packUrl = url;
    assets = newAssets;
    pictureName = newPicture;
    if(packUrl.empty()) return Place();
    picture->SetActive(false);
    splash->SetActive(true);
    queue = GetAbove<AssetBundlesLoadersQueue>();
    if(!queue) queue = Owner().Add<AssetBundlesLoadersQueue>();
    queue->Loaded.Add(this, &QuestPicture::OnPackLoaded);
    queue->AddUrl(packUrl);
}

// The queue reports other packs, too, and a picture that is already made isn't made again.
void QuestPicture::OnPackLoaded(const std::string& url) { if(url == packUrl && !made) Place(); }

void QuestPicture::Place()
{
    splash->SetActive(false);
    // The first asset found wins, so a custom one goes before the usual one; empty names are
    // skipped.
    if(!packUrl.empty())
        for(auto& asset : assets)
            if(auto mould = asset.empty() ? Mould() : queue->LoadAssetFromAssetBundle(asset, packUrl)) {
                made = AddChild(mould, &Owner());
                return;
            }
    bool isThere = picture->HasPicture(pictureName);
    picture->SetActive(isThere);
    if(isThere) return picture->SetPicture(pictureName);
    // If a pack was asked for, the splash stays, so the place isn't empty.
    splash->SetActive(!packUrl.empty());
    Logger::LogError(fmt::format("{} Can't load bundleUrl={} with customPrefabName={}, prefabName={}", complaint, packUrl,
        assets.size() > 1 ? assets.front() : "", assets.back()), "QUEST");
}

void QuestPicture::ShowIcon(const QuestTasksConfig& quest)
{
    Show(quest.Icon.Url, {AssetBundleObject::QuestIcon}, "quest_icon_" + quest.PictureName());
}

void QuestPicture::ShowProgressIcon(const QuestTasksConfig& quest)
{
    Show(quest.ProgressIcon.Url, {AssetBundleObject::QuestProgressIcon}, "quest_progress_" + quest.PictureName());
}

void QuestPicture::ShowRoom(const Game& game)
{
    auto quest = QuestManager::Instance()->GetSelectedQuestConfig();
    // A game without a pack of its own for quests uses its ordinary portal.
    auto& pack = game.PortalQuest.Url.empty() ? game.Portal : game.PortalQuest;
    Show(pack.Url, {quest ? quest->CustomPortalPrefabName : "", AssetBundleObject::PortalQuest}, "room_" + game.Name);
}

void QuestPortraitView::Initialize(const Game& game)
{
    title->SetText(game.Title);
    portrait->ShowRoom(game);
}

void QuestSettingsButtonView::OnFirstFrame()
{
    auto quests = QuestManager::Instance();
    bool isPlaying = quests && quests->IsPlayingQuestGame();
    icon->SetActive(isPlaying);
    if(isPlaying) icon->ShowIcon(*quests->GetSelectedQuestConfig());
}

}
