#pragma once

namespace zarn {

class ShotPath;
struct ShotCollisionContact;
struct ShotLineSegment;

// Decides what one kind of contact does to a shot.
class ICollisionContactResolver {
public:
    virtual ~ICollisionContactResolver() = default;

    // Forgets the last shot.
    virtual void BeginShot() { }
    // Writes down what happens, and changes how the shot flies on. False when the contact is none of its business.
    virtual bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) = 0;
};

}
