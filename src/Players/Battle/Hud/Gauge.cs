using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>The health or shield bar in an archer's panel, with the number of points.</summary>
internal sealed class Gauge
{
    private const float NumberSize = 23, SmallNumberSize = 20;

    private readonly bool right, numberInside;
    private readonly PaperWorld world;
    private readonly LightBar light;
    private readonly Label number;
    private float part;
    private bool isEmpty;

    /// <param name="make">Factory for the controls.</param>
    /// <param name="card">The archer's panel.</param>
    /// <param name="bar">Bounds of the bar within the panel.</param>
    /// <param name="color">Colour of the bar.</param>
    /// <param name="right">Whether the bar grows from the right.</param>
    /// <param name="numberInside">Whether the bar contains the number and a heart. Otherwise, the number is beside the bar.</param>
    public Gauge(PaperControls make, RectTransform card, SKRect bar, SKColor color, bool right, bool numberInside)
    {
        (world, this.right, this.numberInside) = (make.World, right, numberInside);

        light = new SceneObject("Light", card).Add(new LightBar
        {
            World = world,
            Color = Style.Mix(color, world.Tone(0), 0.75f),
            FromRight = right,
            Changed = PlaceNumber,
        });
        light.Rect.Place(bar);
        make.Paint(card, "Strip", () => (part, isEmpty, color, right, numberInside), Paint, overhang: 4).Rect.Place(bar);

        var room = new SceneObject("Number", card).Rect;
        float beside = right ? bar.Left - 108 : bar.Right + 8;
        room.Place(numberInside ? bar : SKRect.Create(beside, bar.MidY - 16, 100, 32));
        number = AddNumber(make, room);

        var damage = AddNumber(make, room);
        damage.Alpha = 0;
        Damage = damage.Object.Add(new DamageDisplay { Value = number, Text = damage });
    }

    public DamageDisplay Damage { get; }

    /// <summary>Updates the bar and the number.</summary>
    public void Show(IHealth health)
    {
        part = health.Max > 0 ? health.Fraction.Saturate() : 0;
        light.Follow(part);
        number.Text = NumberFormatHelper.Format((int)health.Current);
    }

    /// <summary>Positions the number on the coloured strip, or next to the strip if that is too short.</summary>
    /// <param name="lit">Fraction of the bar that is filled, including the pale part that shows a recent loss.</param>
    private void PlaceNumber(float lit)
    {
        isEmpty = lit <= 0;
        if (!numberInside) return;

        var (offset, isOnStrip) = Hud.NumberPlace(lit);
        foreach (var label in (ReadOnlySpan<Label>)[number, Damage.Text])
        {
            label.Rect.Stretch(left: right ? 0 : offset, right: right ? offset : 0);
            float alpha = label.Alpha;                              // setting the colour also resets the opacity
            label.Color = isOnStrip ? world.Ink : world.Tone(0);
            label.Alpha = alpha;
        }
    }

    private static void Paint(Paper p, Vector2 size, (float Part, bool IsEmpty, SKColor Color, bool Right, bool HasHeart) now)
    {
        if (now.Part > 0) CardParts.Strip(p, 0, 0, size.X, size.Y, now.Part, now.Color, now.Right);
        if (now.HasHeart) Hud.Heart(p, 0, 0, now.Right, now.IsEmpty);
    }

    private Label AddNumber(PaperControls make, RectTransform room)
    {
        var label = make.Text(room, "", numberInside ? NumberSize : SmallNumberSize, align: right ? SKTextAlign.Right : SKTextAlign.Left);
        label.Wraps = false;
        label.Rect.Stretch();
        return label;
    }
}
