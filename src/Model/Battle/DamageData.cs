using System.Numerics;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Battle;

/// <summary>Details of a hit that does damage.</summary>
/// <param name="HitPoint">Impact point, in world space.</param>
/// <param name="ForceDirection">Direction in which the hit pushes its target.</param>
/// <param name="ForceScalar">Strength of the push.</param>
/// <param name="Source">Cause of the damage.</param>
[method: ConstructorShape]
public readonly record struct DamageData(Pos2D HitPoint, Pos2D ForceDirection, float ForceScalar, DamageKind Source)
{
    public DamageData(float hitX, float hitY, float forceX, float forceY, float forceScalar, DamageKind damageType)
        : this(new(hitX, hitY), new(forceX, forceY), forceScalar, damageType) { }

    [PropertyShape(Ignore = true)]
    public Vector2 ForceVector => (Vector2)ForceDirection * ForceScalar;
}
