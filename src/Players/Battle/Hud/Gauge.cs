using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Health or shield bar in an archer's panel, including the number of points left.</summary>
internal sealed class Gauge
{
    private const float NumberSize = 23, SmallNumberSize = 20;

    private readonly bool isRight, numberInside;
    private readonly PaperWorld world;
    private readonly LightBar recentLoss;
    private readonly Label number;
    private float fraction;
    private bool isEmpty;

    /// <param name="make">Factory for the controls.</param>
    /// <param name="card">The archer's panel.</param>
    /// <param name="bar">Bounds of the bar within the panel.</param>
    /// <param name="color">Colour of the bar.</param>
    /// <param name="isRight">Whether the bar fills from right to left.</param>
    /// <param name="numberInside">Whether the bar contains the number and a heart. Otherwise, the number is beside the bar.</param>
    public Gauge(PaperControls make, RectTransform card, SKRect bar, SKColor color, bool isRight, bool numberInside)
    {
        (world, this.isRight, this.numberInside) = (make.World, isRight, numberInside);

        recentLoss = new SceneObject("Light", card).Add(new LightBar
        {
            World = world,
            Color = Style.Mix(color, world.Tone(0), 0.75f),
            FromRight = isRight,
            Changed = UpdateNumberPosition,
        });
        recentLoss.Rect.Place(bar);
        make.Paint(card, "Strip", () => (fraction, isEmpty, color, isRight, numberInside), Paint, overhang: 4).Rect.Place(bar);

        var numberArea = new SceneObject("Number", card).Rect;
        float beside = isRight ? bar.Left - 108 : bar.Right + 8;
        numberArea.Place(numberInside ? bar : SKRect.Create(beside, bar.MidY - 16, 100, 32));
        number = AddNumber(make, numberArea);

        var damage = AddNumber(make, numberArea);
        damage.Alpha = 0;
        Damage = damage.Object.Add(new DamageDisplay { PointsLabel = number, LossLabel = damage });
    }

    public DamageDisplay Damage { get; }

    /// <summary>Updates the bar and the number.</summary>
    public void Show(IHealth health)
    {
        fraction = health.Max > 0 ? health.Fraction.Saturate() : 0;
        recentLoss.Follow(fraction);
        number.Text = NumberFormatHelper.Format((int)health.Current);
    }

    /// <summary>Positions the number on the coloured strip, or next to the strip if it is too short.</summary>
    /// <param name="filledFraction">Fraction of the bar that is filled, including the pale part that shows a recent loss.</param>
    private void UpdateNumberPosition(float filledFraction)
    {
        isEmpty = filledFraction <= 0;
        if (!numberInside) return;

        var (offset, isOnStrip) = Hud.GetNumberPosition(filledFraction);
        foreach (var label in (ReadOnlySpan<Label>)[number, Damage.LossLabel])
        {
            label.Rect.Stretch(left: isRight ? 0 : offset, right: isRight ? offset : 0);
            float alpha = label.Alpha;                      // setting the colour also resets the opacity
            label.Color = isOnStrip ? world.Ink : world.Tone(0);
            label.Alpha = alpha;
        }
    }

    private static void Paint(Paper p, Vector2 size, (float Part, bool IsEmpty, SKColor Color, bool Right, bool HasHeart) now)
    {
        if (now.Part > 0) CardParts.Strip(p, 0, 0, size.X, size.Y, now.Part, now.Color, now.Right);
        if (now.HasHeart) Hud.Heart(p, 0, 0, now.Right, now.IsEmpty);
    }

    private Label AddNumber(PaperControls make, RectTransform numberArea)
    {
        var label = make.Text(
            numberArea, "",
            numberInside ? NumberSize : SmallNumberSize,
            align: isRight ? SKTextAlign.Right : SKTextAlign.Left);
        label.Wraps = false;
        label.Rect.Stretch();
        return label;
    }
}
