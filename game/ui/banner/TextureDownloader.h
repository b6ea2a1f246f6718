#pragma once
#include <map>
#include <string>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "engine/resources/Texture.h"
#include "game/core/Singleton.h"

namespace game {

// Returns the URL of the folder that contains the banner images in the current language.
namespace Utility {
std::string GetBannerUrlHead();
}

// Downloads single images by URL, for example banners and the advertising boards of the stadium. Downloads
// continue if the screen that requested them is closed. The callback isn't called on failure, so await the
// routine instead of the callback.
class TextureDownloader : public Singleton<TextureDownloader> {
public:
    using Finished = engine::Action<engine::TextureRef>;

    static constexpr int MaxRetryCount = 5;  // including the first attempt

    // Downloads an image. The callback isn't called if the owner has been destroyed in the meantime. If
    // isCache is true, the texture stays in BannerTextureDic until the program ends.
    static engine::Routine StartDownload(engine::Ptr<engine::SceneObject> owner, std::string url,
                                         Finished callbackOnFinished, bool isCache);

    // Returns an image from the banner folder, such as "/home_shop.png". Uses the cache if possible. Returns
    // null if the download fails.
    engine::Task<engine::TextureRef> BannerDownLoadCheck(std::string url, bool isCache = true);

    static void ClearBannerTextureDic() { BannerTextureDic.clear(); }
    static inline std::map<std::string, engine::TextureRef> BannerTextureDic;  // cached textures by URL

private:
    engine::Routine Download(engine::Ptr<engine::SceneObject> owner, std::string url,
                             Finished callbackOnFinished, bool isCache);

    BOOST_DESCRIBE_CLASS(TextureDownloader, (Singleton<TextureDownloader>), (), (), ())
};

}  // namespace game
