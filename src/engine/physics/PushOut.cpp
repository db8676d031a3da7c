/*
 * Frees a character's capsule from solid things it overlaps. The start is tested for contacts; if
 * there are any, the capsule is moved along the deepest one's way out and tested again, a few
 * times over. A place found like this counts only if a straight line from the start reaches it;
 * otherwise a search in widening rings tries fixed directions around the start. The contacts found
 * at the start are kept throughout, because the line test has to see through the things that
 * already press on the character. Nothing in the world is moved: the caller gets a position, which
 * is the start itself if no free place turns up.
 */
#include "engine/physics/PushOut.h"

#include "engine/physics/CharacterController.h"
#include "engine/physics/PhysicsWorld.h"

#include <btBulletDynamicsCommon.h>

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

namespace
{
// A character among the things that press on it.
class Squeeze
{
public:
    Squeeze(const CharacterController& character, btCollisionWorld& world) : _character(character), _world(world) {}

    btVector3 GetFree(const btVector3& start) const
    {
        // Kept apart from `contacts`, which changes with each push: something met only on the way
        // must still block the line test.
        const std::vector<Contact> pressing = ContactsAt(start);
        if (pressing.empty())
            return start;
        constexpr int mostPushes = 4;
        btVector3 position = start;
        std::vector<Contact> contacts = pressing;
        // Pushes can undo each other, as between two close walls, so their number is limited and
        // FindRoom takes over.
        for (int i = 0; i < mostPushes && !contacts.empty(); ++i)
        {
            // Only the longest push is applied. One object can give several contact points, and
            // adding up their pushes would throw the character too far.
            position += std::ranges::max_element(contacts, {}, [](const Contact& c) { return c.push.length2(); })->push;
            contacts = ContactsAt(position);
        }
        return contacts.empty() && IsReachable(start, position, pressing) ? position : FindRoom(start, pressing);
    }

private:
    // A solid thing that the character reaches into, and the way out of it. Free bodies give way themselves.
    struct Contact
    {
        // Compared by address in IsReachable, to tell whether the object is one to see through.
        const btCollisionObject* object;
        btVector3 push;
    };

    // Tests a temporary object with the character's own shape, so the real one stays where it is.
    // The character needs a proxy with a shape here. One object may appear several times in the
    // result, once for each contact point.
    std::vector<Contact> ContactsAt(const btVector3& position) const
    {
        struct All : btCollisionWorld::ContactResultCallback
        {
            All(const CharacterController& owner, const btCollisionObject& object) : character(owner), self(&object) {}
            bool needsCollision(btBroadphaseProxy* proxy) const override
            {
                const auto& other = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
                // ColliderOf gives none for a body's object, so this relies on IsStoppedBy turning
                // those away first.
                return character.IsStoppedBy(other) && !PhysicsWorld::ColliderOf(&other)->isFree;
            }
            btScalar addSingleResult(
                btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int, const btCollisionObjectWrapper* b,
                int, int) override
            {
                // Mere touching isn't a contact, and a push goes a little further than the
                // overlap, so that the next test finds the place free. At a distance of -0.2 the
                // push is 0.201 long.
                constexpr float touching = -1e-4f, clearance = 1e-3f;
                // The library may pass the two objects in either order. Its normal points from b
                // towards a, so it has to be turned round when the character is b.
                const bool isFirst = a->getCollisionObject() == self;
                if (const float distance = point.getDistance(); distance < touching)
                    contacts.push_back(
                        {(isFirst ? b : a)->getCollisionObject(),
                         point.m_normalWorldOnB * ((isFirst ? 1.0f : -1.0f) * (clearance - distance))});
                return 0;
            }
            const CharacterController& character;
            const btCollisionObject* self;
            std::vector<Contact> contacts;
        };
        btCollisionObject object;
        object.setCollisionShape(_character.Proxy()->shape.get());
        object.setWorldTransform(btTransform(btQuaternion::getIdentity(), position));
        All all(_character, object);
        _world.contactTest(&object, all);
        return std::move(all.contacts);
    }

    // Whether nothing stands between two places, apart from the things that press on the character; but the ground
    // always counts, unless the way leads up from below.
    bool IsReachable(const btVector3& from, const btVector3& to, const std::vector<Contact>& pressing) const
    {
        struct Line : btCollisionWorld::ClosestRayResultCallback
        {
            Line(
                const CharacterController& owner, const btVector3& a, const btVector3& b,
                const std::vector<Contact>& ignored)
                : ClosestRayResultCallback(a, b),
                  character(owner),
                  pressing(ignored)
            {
                // Lets the line pass through triangles from behind, so a character under the
                // ground can get back up through it.
                m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
            }
            bool needsCollision(btBroadphaseProxy* proxy) const override
            {
                const auto* const object = static_cast<const btCollisionObject*>(proxy->m_clientObject);
                const bool isGround = object->getCollisionShape()->getShapeType() == TERRAIN_SHAPE_PROXYTYPE;
                return character.IsStoppedBy(*object) &&
                       (isGround || std::ranges::find(pressing, object, &Contact::object) == pressing.end());
            }
            const CharacterController& character;
            const std::vector<Contact>& pressing;
        };
        // This is a line between the centres and says nothing about the capsule's width;
        // ContactsAt has to test the place itself.
        Line line(_character, from, to, pressing);
        _world.rayTest(from, to, line);
        return !line.hasHit();
    }

    // The nearest free place for a character that is squeezed between a built thing and the ground or a wall.
    btVector3 FindRoom(const btVector3& start, const std::vector<Contact>& pressing) const
    {
        constexpr float step = 0.2f, farthest = 3; // metres
        // Nearer rings come first, and within a ring level ways come before those that lead down,
        // then up. So the character stays at its height if it can.
        for (float away = step; away < farthest; away += step)
            for (const float up : {0.0f, -1.0f, 1.0f})
                for (const float right : {0.0f, -1.0f, 1.0f})
                    for (const float ahead : {0.0f, -1.0f, 1.0f})
                    {
                        const btVector3 way(right, up, ahead);
                        // Diagonal ways are shortened to the same distance: for (1, 1, 0) and 0.4
                        // the character moves about 0.28 along each axis. The lower limit of 1
                        // avoids a division by zero for the way (0, 0, 0), which the next line
                        // skips.
                        const btVector3 place = start + way * (away / std::max(way.length(), 1.0f));
                        if (!way.isZero() && IsReachable(start, place, pressing) && ContactsAt(place).empty())
                            return place;
                    }
        return start;
    }

    const CharacterController& _character;
    btCollisionWorld& _world;
};
} // namespace

btVector3 PushOut(const btVector3& start, const CharacterController& character, btCollisionWorld& world)
{
    return Squeeze(character, world).GetFree(start);
}
