#pragma once
#include <glm/vec2.hpp>

#include "engine/core/Component.h"
#include "game/core/EnumAttribute.h"

namespace game {

// Configures the canvas component on the same object: how the canvas is scaled to the screen, and its sorting
// order among the canvases of the same camera.
class CanvasSetter : public engine::Component {
public:
    enum class SettingType { Non = 0, OrderOnly = 100, Standard = 1000, Background = 2000, Debug = 90000 };
    enum class OrderType { Non = 0, Under = 1000, Middle = 1010, Over = 1020 };

    static constexpr glm::vec2 ReferenceResolution{1334, 750};

    SettingType Setting = SettingType::Standard;
    OrderType Order = OrderType::Middle;
    int OrderOffset = 0;

    void Setup();
    static int CalcOrder(OrderType basis, int offset);

    void OnCreated() override {
        if (IsEnabled()) Setup();
    }

private:
    BOOST_DESCRIBE_NESTED_ENUM(SettingType, Non, OrderOnly, Standard, Background, Debug)
    BOOST_DESCRIBE_NESTED_ENUM(OrderType, Non, Under, Middle, Over)
    BOOST_DESCRIBE_CLASS(CanvasSetter, (engine::Component), (Setting, Order, OrderOffset), (), ())
};

inline constexpr AttachedValues<CanvasSetter::OrderType> orderTypeValues[] = {
    {CanvasSetter::OrderType::Under, NumberAttribute(-1000)},
    {CanvasSetter::OrderType::Middle, NumberAttribute(0)},
    {CanvasSetter::OrderType::Over, NumberAttribute(1000)},
};
constexpr std::span<const AttachedValues<CanvasSetter::OrderType>> GetAttachedValues(
    CanvasSetter::OrderType) {
    return orderTypeValues;
}

}  // namespace game
