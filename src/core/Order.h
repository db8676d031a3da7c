#pragma once

// The order in which the components of the core scene awake, are enabled and updated; for REGISTER_TYPE.
namespace Order
{
inline constexpr int ModelsSystem = -500; // other components look up models in it
inline constexpr int InjectionUpdater = -400;
inline constexpr int InjectionMapper = -300;
inline constexpr int Model = -200;
inline constexpr int System = -150; // such as the views system
inline constexpr int ControllersSystem = 100;

// Each frame of the player: first the input, then the figure's movement, then everything that listens to the frame.
inline constexpr int PlayerInput = -90;
inline constexpr int PlayerMovementFacade = -80;
inline constexpr int CharacterLocomotion = -70;
inline constexpr int CharacterAiming = -60;
inline constexpr int MeleeDamager = -50;
inline constexpr int LookRay = -40;
inline constexpr int PressDispatcher = -30;
inline constexpr int GameUpdate = 90;
} // namespace Order
