#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Base class of UI elements that display web pages. Links open in the same element. A page can send messages
// to the game through its bridge object.
class WebView : public Graphic {
public:
    Event<std::string> OnMessage;  // message from the current page
    Event<std::string> OnError;    // a page couldn't be loaded; the text contains no address
    Event<std::string> OnLoaded;   // a page has been loaded; the text is its address
    Event<> OnTapped;              // a link or button of the page was tapped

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
