using Jitter2.Collision;

namespace Kelthorn.Engine;

/// <summary>Tells the physics world which colliders can collide with each other, as decided by <see cref="Physics.CanCollide"/>.</summary>
internal sealed class PairFilter(Physics physics) : IBroadPhaseFilter
{
    public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b) => physics.CanCollide(Physics.GetCollider(a), Physics.GetCollider(b));
}
