using Jitter2.Collision;

namespace Kelthorn.Engine;

/// <summary>Layers, triggers and joints decide which colliders bump into each other.</summary>
internal sealed class PairFilter(Physics physics) : IBroadPhaseFilter
{
    public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b) => physics.MayBump(Physics.ColliderOf(a), Physics.ColliderOf(b));
}
