using Kelthorn.Arrows;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// Formats an archer's arrow damage for the arrow bar. Some arrow types have a second number in brackets, such as total fire damage.
/// </summary>
public sealed class ArrowsBarDamageHelper(Archer archer)
{
    private Archer? aimingArcher;
    private float arcAimMin, arcAimMax;

    /// <summary>Sets how an archer's aim affects the damage shown for arc arrows, which do more damage when aimed high.</summary>
    /// <param name="archer">The archer whose aim determines the bonus damage.</param>
    /// <param name="aimMin">Aim above which there is bonus damage, from 0 (straight down) to 1 (straight up).</param>
    /// <param name="aimMax">Aim at which the bonus damage reaches its maximum, on the same scale.</param>
    public void SetArcContext(Archer archer, float aimMin, float aimMax)
    {
        aimingArcher = archer;
        arcAimMin = aimMin;
        arcAimMax = aimMax;
    }

    /// <summary>Returns the damage text for an arrow type, including colour tags.</summary>
    public string GetDamageText(ArrowheadType type)
    {
        var parameters = archer.ArrowStacks[type].GetLevelConfig().ArrowheadParams!;
        float damage = parameters.ArrowDamage + archer.BowDamage;

        switch (parameters.Other)
        {
            case Fire fire:
                int damagePerTurn = (damage * fire.PostDamageRate / fire.PostDur).Round();
                return $"{Format(damagePerTurn)} ({Colored(damagePerTurn * fire.PostDur, Element.Fire.Middle)})";

            case Arc arc when aimingArcher is { IsAiming: true }:
                float raisedDamage = MathF.Ceiling(damage + arc.DamageInc * ((aimingArcher.AimBlend - arcAimMin) / (arcAimMax - arcAimMin)).Saturate());
                return raisedDamage == damage ? Format(damage) : Colored(raisedDamage, Style.Gold);

            case Vampire vampire:
                return $"{Format(damage)} ({Colored(vampire.GetDrain(damage), Element.Blood.Inner)})";

            case Ghost ghost:
                return $"{Format(damage)} (-{Colored(ghost.GetDamageLossPerObstaclePassedThrough(damage), Element.Iron.Inner)})";

            default:
                return Format(damage);
        }
    }

    private static string Format(float number) => NumberFormatHelper.Format(number);

    private static string Colored(float number, SKColor color) => $"<color=#{(uint)color & 0xFFFFFF:X6}>{Format(number)}</color>";
}
