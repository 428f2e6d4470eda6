using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Bonus damage that an arc arrow gains when the archer aims high. The arrow's crescent-shaped head fills with gold as it grows.
/// </summary>
public sealed class ArcArrowDamage : Script
{
    /// <summary>Aim above which the arrow gains bonus damage, on a scale from 0 (straight down) to 1 (straight up).</summary>
    public const float AimMin = 0.7f;

    /// <summary>Aim at which the bonus damage reaches its maximum, on a scale from 0 (straight down) to 1 (straight up).</summary>
    public const float AimMax = 0.8f;

    /// <summary>Current bonus damage as a fraction of its maximum, from 0 to 1.</summary>
    public float Fill { get; private set; }

    public void SetAim(float aim) => Fill = ((aim - AimMin) / (AimMax - AimMin)).Saturate();
}
