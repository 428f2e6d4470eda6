using System.Numerics;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Battle;

/// <summary>One hit.</summary>
/// <param name="HitPoint">Where it landed in the world.</param>
/// <param name="ForceDirection">Which way it pushes.</param>
/// <param name="ForceScalar">How hard it pushes.</param>
/// <param name="Source">What dealt it.</param>
[method: ConstructorShape]
public readonly record struct DamageData(Pos2D HitPoint, Pos2D ForceDirection, float ForceScalar, DamageKind Source)
{
    public DamageData(float hitX, float hitY, float forceX, float forceY, float forceScalar, DamageKind damageType)
        : this(new(hitX, hitY), new(forceX, forceY), forceScalar, damageType) { }

    [PropertyShape(Ignore = true)]
    public Vector2 ForceVector => (Vector2)ForceDirection * ForceScalar;
}
