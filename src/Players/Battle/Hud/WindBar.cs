using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>The wind as one to five chevrons on the side it blows to. Light runs through them, the faster the stronger it blows.</summary>
public sealed class WindBar : Script
{
    private const int Levels = 5;

    /// <summary>How much paler a chevron becomes, how far the light is ahead of the next one, and rounds of the light in a second.</summary>
    private const float Dimming = 0.55f, Lag = 0.13f, SlowestRate = 0.5f, RateOfLevel = 0.18f;

    private readonly Painting[] left, right;
    private int level;
    private Painting[] lit = [];
    private float round;

    /// <param name="make">Of the battle's world.</param>
    /// <param name="strip">Its rectangle.</param>
    public WindBar(PaperControls make, RectTransform strip)
    {
        strip.SizeDelta = new(Hud.TopWide, Hud.TopHigh);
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

    /// <param name="strength">0 to <see cref="BattleConstants.MaxWind"/>.</param>
    /// <param name="sign">-1 to the left, 1 to the right.</param>
    public void SetWind(float strength, int sign)
    {
        level = (int)(strength / BattleConstants.MaxWind * Levels + 0.5f);
        if (sign != 0) lit = sign > 0 ? right : left;
        for (int i = 0; i < Levels; i++)
        {
            left[i].Enabled = lit == left && i < level;
            right[i].Enabled = lit == right && i < level;
        }
    }

    protected override void OnFrame()
    {
        if (level == 0) return;
        round += (SlowestRate + RateOfLevel * level) * Time.Delta;
        for (int i = 0; i < lit.Length; i++)
        {
            float wave = (MathF.Sin((round - i * Lag) * MathF.Tau) + 1) / 2;
            lit[i].Alpha = 1 - Dimming * wave * wave;
        }
    }
}
