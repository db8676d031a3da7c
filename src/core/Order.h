#pragma once

// When the components of the core scene awake, are enabled and updated; for REGISTER_TYPE.
namespace Order
{
inline constexpr int ModelsSystem = -500; // the others look things up in it
inline constexpr int InjectionUpdater = -400;
inline constexpr int InjectionMapper = -300;
inline constexpr int Model = -200;
inline constexpr int System = -150; // such as the views system
inline constexpr int ControllersSystem = 100;
} // namespace Order
