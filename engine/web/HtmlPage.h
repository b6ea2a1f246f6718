#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>

#include "engine/ui/UiMesh.h"

namespace engine {

// An HTML page, laid out for a given width. It may contain text, lists, images and tables, with or without
// style sheets. Scripts aren't supported, except for "onclick" attributes of the form Game.call('TEXT').
// Positions are in pixels from the page's upper left corner.
class HtmlPage {
public:
    // Loads the style sheets and images of a page. Until a file has loaded, the functions return null or a
    // size of 0. After a style sheet has loaded, create the HtmlPage again. After an image has loaded, call
    // LayOut.
    struct Files {
        virtual const std::string* StyleSheet(const std::string& address) = 0;
        virtual glm::ivec2 ImageSize(const std::string& address) = 0;
        virtual TextureRef ImageTexture(const std::string& address, glm::vec2 displayedSize) = 0;

    protected:
        ~Files() = default;
    };

    // Lays out HTML source. `width` is the page width in screen pixels, and `scale` the number of screen
    // pixels per reference pixel (see Canvas). The default font size, 16 px or 12 pt, is 24 reference pixels.
    HtmlPage(const std::string& html, std::string address, Files& files, int width, float scale);
    ~HtmlPage();

    // Returns true if the page has too many nested elements, refers to too many files or takes too long to
    // lay out. Such a page has no layout, and the functions below must not be called.
    bool IsRefused() const;
    bool AreStylesLoaded() const;
    void LayOut();  // must be called when an image has loaded, because its size changes the layout
    int Height() const;
    // The background colour of the page and of the area below it. White by default; the page's style
    // "html { -view-ground: none; }" makes it transparent, so whatever is behind the view is visible.
    Color BackgroundColor() const;
    // Draws the part of the page between two pixel rows, including elements that are only partly inside it.
    void Draw(UiMesh& mesh, int fromRow, int toRow) const;

    // The effect of a tap on the page: it opens `link` or sends `message` to the game. Both are empty if the
    // tap has no effect.
    struct Target {
        std::string link, message;
        glm::vec2 min{0}, max{0};  // bounds of the tapped element

        bool HasEffect() const { return !link.empty() || !message.empty(); }
        bool IsVisible() const { return max != min; }
    };
    Target TargetAt(glm::vec2 point) const;

private:
    void LayOutWithinLimits();

    struct Container;
    std::unique_ptr<Container> container;
};

}  // namespace engine
