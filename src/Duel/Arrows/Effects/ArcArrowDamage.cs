using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>On an arc arrow: how much of what a high aim adds to its damage it has. The moon of its head fills with it.</summary>
public sealed class ArcArrowDamage : Script
{
    /// <summary>Between these two aims it fills; see <see cref="Battle.Archer.AimBlend"/>.</summary>
    public const float AimMin = 0.7f, AimMax = 0.8f;

    /// <summary>0 to 1.</summary>
    public float Fill { get; private set; }

    public void SetAim(float aim) => Fill = ((aim - AimMin) / (AimMax - AimMin)).Saturate();
}
