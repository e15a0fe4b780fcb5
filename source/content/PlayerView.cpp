/*
 * Keeps the player's flag, avatar and frame on screen in step with his personal data. Check
 * redraws all of them and runs at the start, whenever the data changes and whenever the textures
 * cache has loaded something. A picture with an address is first requested from the cache and
 * appears through a later Check. A 404 for the avatar leads to OnAvatarMissing, which chooses a
 * replacement.
 */
#include "content/PlayerView.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/CountryCodes.h"
#include "model/Player.h"
#include "model/PlayerTexturesCache.h"

namespace bingo {

REGISTER(PlayerView);

void PlayerView::OnCreated()
{
    AvatarView::OnCreated();
    player = Player::Instance();
    cache = player->TexturesCache();
    player->PersonalData().Changed.Add(this, &PlayerView::Check);
    cache->AvatarLoaded.Add(this, &PlayerView::Check);
    cache->FrameLoaded.Add(this, &PlayerView::Check);
    cache->AvatarLoadingError404.Add(this, &PlayerView::OnAvatarMissing);
    Check();
}

void PlayerView::Check()
{
    auto& personal = player->PersonalData();
    if(flag) FlagSpriteHelper::Apply(flag, personal.CountryCode);
    if(!AvatarPicture::IsAddress(personal.CurrentAvatar)) avatar->Show(personal.CurrentAvatar, true);
    else {
        // The cache may not have the texture yet. AvatarLoaded then calls Check again, and the
        // second pass shows it.
        cache->WantAvatar(personal.CurrentAvatar);
        avatar->ShowTexture(cache->AvatarTexture());
    }

    if(!frame) return;
    // Shown by name if there is no frame, if the view has the picture itself, or if no server for
    // frames is configured.
    if(personal.Frame.empty() || frame->HasPicture(personal.Frame) || GameContext::BingoConfig->FramesConfig.Server.empty())
        return frame->Show(personal.Frame, true);
    cache->WantFrame(personal.Frame);
    frame->ShowTexture(cache->FrameTexture());
}

void PlayerView::OnAvatarMissing()
{
    auto& personal = player->PersonalData();
    if(cache->AvatarUrl() != personal.CurrentAvatar) return; // another view has replaced it already
    // A missing avatar is first replaced by the guest's. If that is missing as well, the default
    // image becomes the guest's, once. The flag stops a third round, which would otherwise repeat
    // for ever if the default were missing, too.
    if(personal.CurrentAvatar == personal.GuestAvatar && std::exchange(hasNewGuest, true)) return; // the guest's is missing, too
    if(personal.CurrentAvatar == personal.GuestAvatar) personal.GuestAvatar = GameContext::BingoConfig->ImagesConfiguration.GetDefaultImage();
    personal.Set(&PersonalDataFields::CurrentAvatar, personal.GuestAvatar);
}

}
