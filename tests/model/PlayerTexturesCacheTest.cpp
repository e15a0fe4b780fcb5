#include "core/BingoConfig.h"
#include "model/IImageSource.h"
#include "model/PlayerTexturesCache.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

struct Images : Object, IImageSource {
    bool CanLoad() const override { return online; }
    Task<Held<Texture>> LoadImage(std::string url, bool) override
    {
        asked.push_back(url);
        return answers.emplace_back().Answer();
    }
    void Answer(int request) { answers[request].Set(New<Texture>(1, 1)); }
    template<class Failure> void Fail(int request) { answers[request].Fail(std::make_exception_ptr(Failure("no"))); }
    std::vector<std::string> asked;
    std::vector<Completion<Held<Texture>>> answers;
    bool online = true;
};

struct PlayerTexturesCacheTest : Stage {
    PlayerTexturesCacheTest()
    {
        config.FramesConfig.Server = "https://frames.test/";
        cache = world.Create("Player")->Add<PlayerTexturesCache>();
        cache->Initialize(images, config);
    }
    Held<Images> images = New<Images>();
    BingoConfig config;
    Ref<PlayerTexturesCache> cache;
};

}

TEST_F(PlayerTexturesCacheTest, ShowsTheAvatarThatWasAskedForLast)
{
    cache->LoadAvatar("old.png");
    cache->LoadAvatar("new.png");
    images->Answer(1);
    Frames(2);
    auto shown = cache->AvatarTexture();
    EXPECT_TRUE(shown);
    images->Answer(0);
    Frames(2);
    EXPECT_EQ(cache->AvatarTexture(), shown);
    EXPECT_EQ(cache->AvatarUrl(), "new.png");
    EXPECT_FALSE(cache->IsAvatarLoading());
}

TEST_F(PlayerTexturesCacheTest, TriesAgainWhenThatCanHelp)
{
    cache->LoadAvatar("a.png");
    images->online = false;
    images->Fail<std::runtime_error>(0);
    Frames(9);
    EXPECT_EQ(images->asked.size(), 1);
    images->online = true;
    Frames(2);
    auto missing = cache->AvatarLoadingError404.Next({});
    images->Fail<ImageNotFound>(1);
    Frames(9);
    EXPECT_TRUE(missing.IsDone());
    EXPECT_EQ(images->asked.size(), 2);

    cache->LoadFrame("b.png");
    for(int request : {2, 3}) {
        images->Fail<ImageNotFound>(request);
        Frames(3);
    }
    EXPECT_EQ(images->asked.size(), 4);
    EXPECT_FALSE(cache->IsFrameLoading());
}

TEST_F(PlayerTexturesCacheTest, AFrameIsAFileOfItsServer)
{
    for(auto name : {"gold.png", "../../secrets.png", "x%2fy.png", ""}) cache->LoadFrame(name);
    auto byDefault = "https://frames.test/default.png";
    EXPECT_EQ(images->asked, (std::vector<std::string>{"https://frames.test/gold.png", byDefault, byDefault}));
}
