#pragma once
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

// A picture that somebody has chosen for others to see: a shipped one by its name, or one from a web address. A mark shows while
// it is loading. If it can't be found, the template's own picture appears, or the mark if there is none.
class AvatarPicture : public Sprite {
public:
    // An empty name shows nothing. A picture that is kept on the device appears at once the next time.
    void Show(const std::string& nameOrAddress, bool keep);
    void ShowTexture(Held<Texture> value);                  // null: still loading, so the mark shows
    static bool IsAddress(const std::string& name) { return name.starts_with("https://") || name.starts_with("http://"); }

protected:
    void OnDestroyed() override { LetGo(); }
    bool Prepare() const override;
    void Fill(Mesh& mesh) override;

private:
    void LetGo();
    void ShowShipped(const std::string& name);
    void ShowFetched(Held<Texture> value);
    void SetLoading(bool value);
    void FillRound(Mesh& mesh, Vector2 middle, Vector2 half) const;
    void OnLoaded(const std::string& loaded, const Held<Texture>& picture) { if(loaded == address) ShowFetched(picture); }
    void OnError(const std::string& failed, const std::string&) { if(failed == address) ShowShipped(*byDefault); }

    Optional<SceneObject> loadingMark;
    bool isRound = false; // cuts pictures from an address to a circle
    std::optional<std::string> byDefault;
    std::string address;
    Held<Texture> texture;
    bool isShipped = true;

    BOOST_DESCRIBE_CLASS(AvatarPicture, (Sprite), (), (), (loadingMark, isRound))
};

// A person's picture in its frame, with a flag where the template has one. The picture is as wide as the view; the frame is
// around it.
class AvatarView : public Widget {
public:
    void Show(const std::string& avatar, const std::string& frame, const std::string& countryCode, bool keepAvatar = true);
    void SetEffect(Effect value);

protected:
    void OnCreated() override { OnChanged(); }
    void OnChanged() override;

    Ref<AvatarPicture> avatar;
    Optional<AvatarPicture> frame;
    Optional<Sprite> flag;

    BOOST_DESCRIBE_CLASS(AvatarView, (Widget), (), (avatar, frame, flag), ())
};

}
