using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>What is left of the tower's cannon, and how far it is loaded.</summary>
/// <param name="make">Of the battle's world.</param>
public sealed class CannonPanel(PaperControls make) : Script
{
    private const float Width = 260, HealthHeight = 32, ChargeHeight = 18, Gap = 8;

    private float health = 1, charge;

    /// <param name="fraction">0 to 1.</param>
    public void SetHealth(float fraction) => health = fraction;

    /// <inheritdoc cref="SetHealth"/>
    public void SetCharge(float fraction) => charge = fraction;

    protected override void OnCreated()
    {
        Object.Rect.SizeDelta = new(Width, HealthHeight + Gap + ChargeHeight);
        AddBar(0, HealthHeight, Team.Rival.Color, () => health);
        AddBar(HealthHeight + Gap, ChargeHeight, Style.Gold, () => charge);
    }

    private void AddBar(float top, float height, SKColor color, Func<float> part) =>
        make.Paint(Object.Rect, "Bar", (p, size) => Parts.Bar(p, 0, 0, size.X, size.Y, part().Saturate(), color), state: () => part()).Rect.Place(0, top, Width, height);
}
