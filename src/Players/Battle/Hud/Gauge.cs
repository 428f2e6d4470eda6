using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>A strip in a bar of an archer's panel, with its number.</summary>
internal sealed class Gauge
{
    private const float NumberSize = 23, SmallNumberSize = 20;

    private readonly bool right, numberInside;
    private readonly PaperWorld world;
    private readonly LightBar light;
    private readonly Label number;
    private float part;
    private bool isEmpty;

    /// <param name="make">Of the battle's world.</param>
    /// <param name="card">The panel.</param>
    /// <param name="bar">Where the bar is in the panel.</param>
    /// <param name="color">Of the strip.</param>
    /// <param name="right">It grows from the right.</param>
    /// <param name="numberInside">Else it stands beside the bar.</param>
    public Gauge(PaperControls make, RectTransform card, SKRect bar, SKColor color, bool right, bool numberInside)
    {
        (world, this.right, this.numberInside) = (make.World, right, numberInside);
        light = new SceneObject("Light", card).Add(new LightBar { World = world, Color = Style.Mix(color, world.Tone(0), 0.75f), FromRight = right, Changed = PlaceNumber });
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

    public void Show(IHealth health)
    {
        part = health.Max > 0 ? health.Fraction.Saturate() : 0;
        light.Follow(part);
        number.Text = NumberFormatHelper.Format((int)health.Current);
    }

    /// <param name="lit">So much of the bar isn't dark.</param>
    private void PlaceNumber(float lit)
    {
        isEmpty = lit <= 0;
        if (!numberInside) return;
        var (offset, isOnStrip) = Hud.NumberPlace(lit);
        foreach (var label in (ReadOnlySpan<Label>)[number, Damage.Text])
        {
            label.Rect.Stretch(left: right ? 0 : offset, right: right ? offset : 0);
            float alpha = label.Alpha;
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
