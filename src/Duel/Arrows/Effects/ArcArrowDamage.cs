using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>The bonus damage that an arc arrow gets when the archer aims high. The moon on the arrowhead shows how much it is.</summary>
public sealed class ArcArrowDamage : Script
{
    /// <summary>Aim at which the bonus damage begins; see <see cref="Battle.Archer.AimBlend"/>.</summary>
    public const float AimMin = 0.7f;

    /// <summary>Aim at which the bonus damage reaches its maximum; see <see cref="Battle.Archer.AimBlend"/>.</summary>
    public const float AimMax = 0.8f;

    /// <summary>Fraction of the maximum bonus damage, from 0 to 1.</summary>
    public float Fill { get; private set; }

    public void SetAim(float aim) => Fill = ((aim - AimMin) / (AimMax - AimMin)).Saturate();
}
