using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>An archer's health and shield, and what he has just lost of them.</summary>
public sealed class StatBar : Script
{
    /// <summary>What one shot does within so many frames is shown as one number.</summary>
    private const int GatheringFrames = 2;

    private const float HoldTime = 2, LastHoldTime = 1;

    private Archer archer = null!;
    private Gauge health = null!;
    private Gauge? shield;
    private float healthLost, shieldLost;
    private bool isGathering;

    /// <param name="archer">Whose.</param>
    /// <param name="make">Of the battle's world.</param>
    public void Setup(Archer archer, PaperControls make)
    {
        this.archer = archer;
        bool right = archer.Side == Side.Right;
        health = new Gauge(make, Object.Rect, Hud.HealthBar(right), archer.Team.Color, right, numberInside: true);
        if (archer.ShieldHealth.Max > 0) shield = new Gauge(make, Object.Rect, Hud.ShieldBar(right), Style.Steel, right, numberInside: false);
        Refresh();
    }

    public void Refresh()
    {
        health.Show(archer.Health);
        shield?.Show(archer.ShieldHealth);
    }

    /// <summary>After damage.</summary>
    public void OnChange(float healthLost, float shieldLost)
    {
        Refresh();
        this.healthLost += healthLost;
        this.shieldLost += shieldLost;
        if (isGathering) return;
        isGathering = true;
        RunAfterFrames(GatheringFrames, ShowLosses);
    }

    private void ShowLosses()
    {
        isGathering = false;
        if (healthLost > 0) health.Damage.Show((int)healthLost, HoldTimeOf(archer.Health));
        if (shieldLost > 0) shield?.Damage.Show((int)shieldLost, HoldTimeOf(archer.ShieldHealth));
        healthLost = shieldLost = 0;
    }

    private static float HoldTimeOf(IHealth left) => left.Current > 0 ? HoldTime : LastHoldTime;
}
