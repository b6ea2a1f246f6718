#include "sample/server/RequestRouter.h"

#include "game/net/RecordType.h"

namespace sample {

int Caller::DivisionOf(const Club& other) const {
    return sample::DivisionOf(other, world.Calendar(now).Season(), *club);
}

const RequestRouter::Handler* RequestRouter::Find(std::string_view path) const {
    auto found = handlers.find(path);
    return found == handlers.end() ? nullptr : &found->second;
}

// Removes the placeholders for the host and the API version: "//{0}/{1}/user/login" becomes "user/login".
std::string RequestRouter::PathOf(std::string_view url) {
    return std::string(url.substr(std::string_view("//{0}/{1}/").size()));
}

// Replaces all null lists in a reply with empty lists, as the client expects.
void RequestRouter::ReplaceNullLists(const game::RecordType& type, boost::json::object& reply) {
    for (const auto& field : type.fields) {
        boost::json::value& value = reply[field.name];
        if (auto nested = dynamic_cast<const game::values::NestedTypeBase*>(field.type)) {
            if (value.is_object()) ReplaceNullLists(nested->Type(), value.get_object());
        } else if (auto list = dynamic_cast<const game::values::ListTypeBase*>(field.type)) {
            if (value.is_null()) value = boost::json::array();
            auto element = dynamic_cast<const game::values::NestedTypeBase*>(&list->ElementType());
            if (!element) continue;
            for (boost::json::value& entry : value.get_array())
                if (entry.is_object()) ReplaceNullLists(element->Type(), entry.get_object());
        }
    }
}

}  // namespace sample
