/*
 * Keeps the enabled lights in order of enabling, so disabling the current one brings back the one
 * enabled before it.
 */
#include "engine/draw/SunLight.h"

#include "engine/core/Register.h"

namespace engine {
namespace {
std::vector<Ptr<SunLight>> lights;
}

Ptr<SunLight> SunLight::Current() { return lights.empty() ? nullptr : lights.back(); }
void SunLight::OnEnabled() { lights.emplace_back(this); }
void SunLight::OnDisabled() { std::erase(lights, Ptr<SunLight>(this)); }

REGISTER_COMPONENT(SunLight)

}  // namespace engine
