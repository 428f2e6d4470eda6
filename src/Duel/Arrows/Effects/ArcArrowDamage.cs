using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Bonus damage that an arc arrow gets if the archer aims high. The moon on the arrowhead fills up with it.</summary>
public sealed class ArcArrowDamage : Script
{
    /// <summary>Aim at which the bonus damage begins, on the same scale as <see cref="Battle.Archer.AimBlend"/>.</summary>
    public const float AimMin = 0.7f;

    /// <summary>Aim at which the bonus damage reaches its maximum, on the same scale as <see cref="Battle.Archer.AimBlend"/>.</summary>
    public const float AimMax = 0.8f;

    /// <summary>Current bonus damage as a fraction of its maximum, from 0 to 1.</summary>
    public float Fill { get; private set; }

    public void SetAim(float aim) => Fill = ((aim - AimMin) / (AimMax - AimMin)).Saturate();
}
