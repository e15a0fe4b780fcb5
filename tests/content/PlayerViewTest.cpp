/*
 * Checks that a player's picture which can't be found is replaced by his guest avatar, and by a
 * shipped one if that is missing too.
 */
#include "content/PlayerView.h"
#include "model/IImageSource.h"
#include "core/GameContext.h"
#include "model/PlayerTexturesCache.h"
#include "tests/model/Profile.h"

using namespace bingo;
using namespace engine;

namespace {

// Has only one picture.
struct Images : Object, IImageSource {
    bool CanLoad() const override { return true; }
    Task<Held<Texture>> LoadImage(std::string url, bool) override
    {
        co_await NextFrame();
        // Tells a missing picture from other failures by the type of the exception.
        if(!url.ends_with("/face.png")) throw ImageNotFound(url);
        co_return New<Texture>(1, 1);
    }
};

struct PlayerViewTest : Profile {};

}

TEST_F(PlayerViewTest, APictureThatIsGoneGivesWayToTheGuests)
{
    GameContext::BingoConfig = &config;
    player->Owner().Add<PlayerTexturesCache>()->Initialize(New<Images>(), config);
    auto& personal = player->PersonalData();
    // Makes a template that puts a PlayerView on the usual widget; it is needed just for the line
    // below.
    Templates::AddPack("test", [](const std::string&) { return R"(<PlayerView extends="widgets/person"/>)"; });
    Instantiate(Template<PlayerView>("test/me"));
    Templates::RemovePack("test");
    struct Case { std::string guest, current, shown; };
    // In the last case the guest avatar is gone as well, so any name that begins with "avatar_"
    // will do.
    for(auto& [guest, current, shown] : std::vector<Case>{{"avatar_4", "https://fair.test/face.png", "https://fair.test/face.png"},
            {"avatar_4", "https://fair.test/gone.png", "avatar_4"}, {"https://fair.test/gone.png", "https://fair.test/gone.png", "avatar_"}}) {
        personal.GuestAvatar = guest;
        personal.Set(&PersonalDataFields::CurrentAvatar, current);
        Frames(9);
        EXPECT_TRUE(personal.CurrentAvatar.starts_with(shown)) << personal.CurrentAvatar;
    }
}
