using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Wind indicator with up to five chevrons that point downwind. The stronger the wind, the faster a light runs through them.
/// </summary>
public sealed class WindBar : Script
{
    private const int Levels = 5;

    /// <summary>Maximum reduction in a chevron's opacity during the light animation, from 0 to 1.</summary>
    private const float Dimming = 0.55f;

    /// <summary>Delay between one chevron lighting up and the next, as a fraction of a cycle.</summary>
    private const float Lag = 0.13f;

    /// <summary>Base speed of the light animation, in cycles per second.</summary>
    private const float BaseRate = 0.5f;

    /// <summary>Increase in animation speed for each visible chevron, in cycles per second.</summary>
    private const float RatePerLevel = 0.18f;

    private readonly Painting[] left, right;

    /// <summary>Number of visible chevrons, from 0 to <see cref="Levels"/>.</summary>
    private int level;

    /// <summary>All chevrons on the side that the wind blows towards.</summary>
    private Painting[] activeChevrons = [];

    /// <summary>Progress of the light animation, in cycles.</summary>
    private float cycles;

    /// <param name="make">Factory for the controls.</param>
    /// <param name="strip">Rectangle of the wind indicator. The constructor sets its size.</param>
    public WindBar(PaperControls make, RectTransform strip)
    {
        strip.SizeDelta = new(Hud.WindStripWidth, Hud.WindStripHeight);
        make.Paint(strip, "Strip", static (p, size) => Hud.WindStrip(p, size.X / 2, size.Y / 2), overhang: 30).Rect.Stretch();
        (left, right) = (AddChevrons(-1), AddChevrons(1));

        Painting[] AddChevrons(int side) => [.. Enumerable.Range(1, Levels).Select(number =>
        {
            var chevron = make.Paint(strip, "Chevron", (p, size) => p.Fill(p.Ink, Hud.Chevron(size.X / 2, size.Y / 2, number, side)));
            chevron.Rect.Stretch();
            chevron.Enabled = false;
            return chevron;
        })];
    }

    /// <summary>Updates the chevrons to match the wind.</summary>
    /// <param name="strength">Wind strength, from 0 to <see cref="BattleConstants.MaxWind"/>.</param>
    /// <param name="sign">Wind direction: -1 is left, 1 is right.</param>
    public void SetWind(float strength, int sign)
    {
        level = (int)(strength / BattleConstants.MaxWind * Levels + 0.5f);
        if (sign != 0) activeChevrons = sign > 0 ? right : left;
        for (int i = 0; i < Levels; i++)
        {
            left[i].Enabled = activeChevrons == left && i < level;
            right[i].Enabled = activeChevrons == right && i < level;
        }
    }

    protected override void OnFrame()
    {
        if (level == 0) return;
        cycles += (BaseRate + RatePerLevel * level) * Time.Delta;
        for (int i = 0; i < activeChevrons.Length; i++)
        {
            float wave = (MathF.Sin((cycles - i * Lag) * MathF.Tau) + 1) / 2;
            activeChevrons[i].Alpha = 1 - Dimming * wave * wave;
        }
    }
}
