#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>

#include "engine/ui/UiMesh.h"

namespace engine {

// A web page, laid out for a width, as a browser shows it: texts, lists, pictures and tables with their style
// sheets, or without any. It runs no scripts; of those, only Game.call('TEXT') as an element's whole
// "onclick" is understood. Measured in pixels from the page's upper left corner.
class HtmlPage {
public:
    // The files that a page names, by their full address. One that isn't there yet comes as nothing: the page
    // is to be made anew with it. Of a picture that isn't shown nobody asks anything.
    struct Files {
        virtual const std::string* StyleSheet(const std::string& address) = 0;
        virtual glm::ivec2 PictureSize(const std::string& address) = 0;
        virtual TextureRef Picture(const std::string& address, glm::vec2 shownSize) = 0;

    protected:
        ~Files() = default;
    };

    // Letters of 16 px or 12 pt, the usual ones, take 24 times `scale` pixels.
    HtmlPage(const std::string& text, std::string address, Files& files, int width, float scale);
    ~HtmlPage();

    // A page that nests its elements too deeply, names too many files or takes too long isn't laid out:
    // nothing below may be asked of it then.
    bool IsRefused() const;
    bool HasItsStyles() const;
    void LayOut();  // again: pictures have come, with their sizes
    int Height() const;
    // What the page stands on, also beyond its end: white, unless it says something else. With the style
    // "html { -view-ground: none; }" it is clear, and what lies behind the view shines through.
    Color Ground() const;
    void Draw(UiMesh& mesh, int fromRow, int toRow) const;  // what lies there at least in part

    // What a tap there does: leads to another page, or hands a text on. Both are empty where it does nothing.
    struct Target {
        std::string link, message;
        glm::vec2 min{0}, max{0};  // of what can be tapped
    };
    Target At(glm::vec2 place) const;

private:
    void Render();

    struct Container;
    std::unique_ptr<Container> container;
};

}  // namespace engine
