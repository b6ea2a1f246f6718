#pragma once
#include <litehtml/litehtml.h>

#include <string_view>

#include "engine/web/PageLimits.h"

namespace engine {

// One of the library's elements, with what it lacks. It ends the page when its limits are reached.
litehtml::element::ptr MakePageElement(std::string_view tag, const litehtml::document::ptr& document,
                                       PageLimits& limits);

}  // namespace engine
