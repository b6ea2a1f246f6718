#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Graphic.h"

namespace engine {

// An element that shows web pages. Links of a page lead on inside of it; what a page says through its bridge
// object comes as a message.
class WebView : public Graphic {
public:
    Event<std::string> OnMessage;  // of the page on show
    Event<std::string> OnError;    // a page didn't come; the text holds no address
    Event<std::string> OnLoaded;   // its address
    Event<> OnTapped;              // something that leads on was tapped

    virtual void Load(const std::string& address) = 0;
    virtual bool IsLoading() const = 0;
    virtual const std::string& Address() const = 0;  // of the page on show
    virtual bool CanGoBack() const = 0;
    virtual bool CanGoForward() const = 0;
    virtual void GoBack() = 0;
    virtual void GoForward() = 0;

    BOOST_DESCRIBE_CLASS(WebView, (Graphic), (OnMessage, OnError, OnLoaded, OnTapped), (), ())
};

}  // namespace engine
