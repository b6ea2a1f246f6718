#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Base class of UI elements that display web pages. Links open in the same element. A page can send messages
// to the game with the script function Game.call.
class WebView : public Graphic {
public:
    Event<std::string> OnMessage;  // raised when the current page sends a message
    // Raised with an error message if a page couldn't be loaded. The message doesn't include the page's
    // address, which may contain a session ID.
    Event<std::string> OnError;
    Event<std::string> OnLoaded;  // raised with the page's address when the page has loaded
    Event<> OnTapped;             // raised when a link or button of the page is tapped

    virtual void Load(const std::string& address) = 0;
    virtual bool IsLoading() const = 0;
    virtual const std::string& Address() const = 0;  // address of the current page
    virtual bool CanGoBack() const = 0;
    virtual bool CanGoForward() const = 0;
    virtual void GoBack() = 0;
    virtual void GoForward() = 0;

    BOOST_DESCRIBE_CLASS(WebView, (Graphic), (OnMessage, OnError, OnLoaded, OnTapped), (), ())
};

}  // namespace engine
