/*
 * Turns input into movement, camera motion and limb poses, once per frame. Update handles the
 * camera first, then reads a direction, which counts relative to the camera's heading, and eases
 * _speed towards the wanted value. That one speed drives both the character controller and the
 * limb swing, so the steps keep pace with the ground. The rest angles stored by Awake are the base
 * of each pose, and Wave merely starts a timer that later frames play out.
 */
#include "game/demo/DemoWalker.h"

#include "engine/camera/VirtualCamera.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "engine/ui/EventSystem.h"

namespace Game::Demo
{
REGISTER_TYPE(DemoWalker)

namespace
{
constexpr float waveSeconds = 1.8f;
constexpr float turnByPixel = 0.25f;  // degrees
constexpr float liftByPixel = 0.002f; // share of the camera's height
} // namespace

void DemoWalker::Awake()
{
    // The order must match LimbIndex, since SwingLimbs picks the waving arm by _limbs[RightArm]. A
    // limb that isn't found leaves its entry empty and is skipped there.
    const char* const names[] = {"Body/LeftArm", "Body/RightArm", "Body/LeftLeg", "Body/RightLeg"};
    for (std::size_t i = 0; i < _limbs.size(); ++i)
        if (const Ref<Transform> limb = GetTransform().Find(names[i]))
            _limbs[i] = {limb, limb->LocalEulerAngles()};
}

void DemoWalker::Update()
{
    TurnCamera();
    const Vector2 way = ReadWay();
    const float wanted = Input::Current().IsButtonHeld("Run") ? _runSpeed : _walkSpeed;
    // Speed changes by at most 14 per second: from standing to a run of 5.6 takes 0.4 s. A
    // half-pushed stick gives half the speed.
    _speed = Math::MoveTowards(_speed, glm::length(way) * wanted, Time::DeltaTime() * 14);
    if (way != Vector2(0))
    {
        // x comes first in atan2, so the angle is measured from straight ahead towards the right:
        // (0, 1) gives 0 degrees and (1, 0) gives 90.
        const float heading = (_camera ? _camera->Heading() : 0) + glm::degrees(std::atan2(way.x, way.y));
        GetTransform().SetRotation(
            Math::Slerp(GetTransform().Rotation(), Math::FromEuler(0, heading, 0), Time::DeltaTime() * 10));
    }
    // Moves where the figure faces, not where the input points, so it walks a curve while turning
    // and coasts forward to a stop after release.
    Walk(GetTransform().Forward() * _speed);
    SwingLimbs(_speed);
}

Vector2 DemoWalker::ReadWay()
{
    const Input& input = Input::Current();
    Vector2 way(input.Axis("Horizontal"), input.Axis("Vertical"));
    // The start position decides, so a finger that slides into the other half keeps steering. A
    // finger 40 pixels from its start adds 0.5.
    for (const Touch& touch : input.Touches())
        if (touch.startPosition.x < Screen::Current().Size().x / 2 && !EventSystem::Current().IsPointerOverUi(touch.id))
            way += (touch.position - touch.startPosition) / 80.0f;
    const float length = glm::length(way);
    // Two keys at once give (1, 1) with length 1.41, which is cut to 1 so that diagonals aren't
    // faster. Shorter input is kept for slow walking.
    return length > 1 ? way / length : way;
}

void DemoWalker::TurnCamera()
{
    const Input& input = Input::Current();
    const bool isHeld = input.IsHeld(MouseButton::Left) || input.IsHeld(MouseButton::Right);
    // Decided at the press and kept for the whole drag: one that begins on the UI doesn't turn the
    // camera after leaving it.
    if (input.IsPressed(MouseButton::Left) || input.IsPressed(MouseButton::Right))
        _isTurning = !EventSystem::Current().IsPointerOverUi();
    Vector2 drag = _isTurning && isHeld ? input.PointerMovement() : Vector2(0);
    for (const Touch& touch : input.Touches())
        if (touch.startPosition.x >= Screen::Current().Size().x / 2 &&
            !EventSystem::Current().IsPointerOverUi(touch.id))
            drag += touch.movement;
    if (!_camera)
        return;
    // A drag of 100 pixels turns by 25 degrees and changes the height value by 0.2.
    _camera->x.value += drag.x * turnByPixel;
    _camera->y.value -= drag.y * liftByPixel;
}

void DemoWalker::Walk(const Vector3& velocity)
{
    const Ref<CharacterController> body = GetComponent<CharacterController>();
    if (!body)
        return;
    // The fall speed is set anew on the ground, so it doesn't build up while walking. In the air
    // it carries on from frame to frame, and a jump can't start there.
    if (body->IsGrounded())
        _fall = Input::Current().IsButtonPressed("Jump") ? _jumpSpeed : -2; // pressed to the ground on its way down
    _fall -= 9.81f * Time::DeltaTime();
    body->Move((velocity + Vector3(0, _fall, 0)) * Time::DeltaTime());
}

void DemoWalker::SwingLimbs(float speed)
{
    _stride += speed * Time::DeltaTime() * 2.6f;
    _wave = std::max(_wave - Time::DeltaTime(), 0.0f);
    // The phase grows with the distance covered and the swing with speed: 33.6 degrees at 2.8, and
    // 42 from 3.5 upwards. At speed 0 the limbs are back at rest.
    const float swing = std::sin(_stride) * std::min(speed * 12, 42.0f);
    // Each arm swings with the leg of the other side.
    const float sides[] = {-1, 1, 1, -1};
    for (std::size_t i = 0; i < _limbs.size(); ++i)
        if (_limbs[i].transform)
            _limbs[i].transform->SetLocalEulerAngles(_limbs[i].rest + Vector3(swing * sides[i], 0, 0));
    // Comes after the loop because it replaces the swing just given to the right arm.
    if (_wave > 0 && _limbs[RightArm].transform)
    {
        // Rises from 0 to 1 in the first quarter second and falls back in the last: with 1.7 s
        // left it is 0.4, with 0.9 s left 1, with 0.1 s left 0.4.
        const float up = std::min({_wave * 4, (waveSeconds - _wave) * 4, 1.0f});
        _limbs[RightArm].transform->SetLocalEulerAngles(
            _limbs[RightArm].rest + Vector3(0, 0, up * (140 + 20 * std::sin(_wave * 11))));
    }
}

void DemoWalker::Wave()
{
    _wave = waveSeconds;
}

void DemoWalker::Describe(Fields& fields)
{
    fields("camera", _camera);
    fields("walkSpeed", _walkSpeed);
    fields("runSpeed", _runSpeed);
    fields("jumpSpeed", _jumpSpeed);
}

void DemoWalker::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Wave", &DemoWalker::Wave);
}
} // namespace Game::Demo
