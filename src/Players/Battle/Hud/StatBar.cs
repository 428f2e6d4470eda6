using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows an archer's health and shield, and the points lost in the most recent hit.</summary>
public sealed class StatBar : Script
{
    /// <summary>Number of frames over which losses are added up, so each shot shows a single number.</summary>
    private const int MergeFrames = 2;

    /// <summary>How long lost points are shown, in seconds.</summary>
    private const float HoldTime = 2;

    /// <summary>How long lost points are shown if no points are left, in seconds.</summary>
    private const float EmptyHoldTime = 1;

    private Archer archer = null!;
    private Gauge health = null!;
    private Gauge? shield;
    private float healthLost, shieldLost;
    private bool isMerging;

    public void Setup(Archer archer, PaperControls make)
    {
        this.archer = archer;
        bool right = archer.Side == Side.Right;
        health = new Gauge(make, Object.Rect, Hud.HealthBar(right), archer.Team.Color, right, numberInside: true);

        if (archer.ShieldHealth.Max > 0)
            shield = new Gauge(make, Object.Rect, Hud.ShieldBar(right), Style.Steel, right, numberInside: false);
        Refresh();
    }

    public void Refresh()
    {
        health.Show(archer.Health);
        shield?.Show(archer.ShieldHealth);
    }

    /// <summary>Called after a hit. Updates the bars and briefly shows the lost health and shield points.</summary>
    public void OnChange(float healthLost, float shieldLost)
    {
        Refresh();
        this.healthLost += healthLost;
        this.shieldLost += shieldLost;

        if (isMerging) return;
        isMerging = true;
        RunAfterFrames(MergeFrames, ShowLosses);
    }

    private void ShowLosses()
    {
        isMerging = false;
        if (healthLost > 0) health.Damage.Show((int)healthLost, GetHoldTime(archer.Health));
        if (shieldLost > 0) shield?.Damage.Show((int)shieldLost, GetHoldTime(archer.ShieldHealth));
        healthLost = shieldLost = 0;
    }

    private static float GetHoldTime(IHealth remaining) => remaining.Current > 0 ? HoldTime : EmptyHoldTime;
}
