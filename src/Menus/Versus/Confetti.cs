using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>Paper confetti that falls once, after a victory or behind the presents in a popup. It never uses a team colour.</summary>
internal sealed class Confetti : UIScript
{
    private const int Count = 90;

    /// <summary>
    /// Maximum starting height of a paper scrap above the page, in canvas units. Heights are random, so the scraps arrive one after
    /// another.
    /// </summary>
    private const float MaxStartHeight = 1500;

    private readonly PaperWorld world;
    private readonly float bottom;
    private readonly Scrap[] scraps = new Scrap[Count];
    private float time;

    private Confetti(PaperWorld world, float bottom) => (this.world, this.bottom) = (world, bottom);

    /// <summary>Creates confetti that starts falling each time its object is activated.</summary>
    /// <param name="world">World whose colours the confetti uses.</param>
    /// <param name="frame">Area in which the scraps fall.</param>
    /// <param name="bottom">Distance below the top of the area at which the scraps disappear, in canvas units.</param>
    public static Confetti Build(PaperWorld world, RectTransform frame, float bottom = 900)
    {
        var picture = new SceneObject("Confetti", frame).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Rect.Stretch();
        var confetti = picture.Object.Add(new Confetti(world, bottom));
        picture.Drawer = confetti.Draw;
        return confetti;
    }

    protected override void OnEnabled()
    {
        time = 0;
        for (int i = 0; i < Count; i++)
        {
            float size = Rnd.Random(7f, 14f);
            scraps[i] = new(Rnd.Random(-300f, Style.W + 300), -Rnd.Random(40, MaxStartHeight), size, Rnd.Random(180f, 300f), Rnd.Random(-160f, 160f), i);
        }
    }

    protected override void OnFrame() => time += Time.Delta;

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        using var p = new Paper(canvas, world);
        foreach (var scrap in scraps)
        {
            float y = scrap.Y + scrap.Speed * time;
            if (y < -40 || y > bottom) continue;

            float halfHeight = scrap.Size * (0.3f + 0.6f * MathF.Abs(MathF.Sin(time * 2 + scrap.Number)));
            var shape = Poly(
                0,
                P(-scrap.Size, -halfHeight),
                P(scrap.Size, -halfHeight * 0.8f),
                P(scrap.Size * 0.9f, halfHeight),
                P(-scrap.Size * 0.8f, halfHeight * 0.9f));
            p.Fill(
                scrap.Number % 3 == 0 ? Style.Gold : p.World.Tone(scrap.Number % 3 == 1 ? 0 : 3),
                Moved(shape, P(scrap.X + 30 * MathF.Sin(time + scrap.Number), y), scrap.TurnSpeed * time));
        }
    }

    /// <summary>A single piece of paper confetti.</summary>
    /// <param name="X">Centre of the scrap's horizontal swaying, in canvas units.</param>
    /// <param name="Y">Vertical position at the start, in canvas units. Negative values are above the page.</param>
    /// <param name="Size">Half the width of the scrap, in canvas units.</param>
    /// <param name="Speed">Falling speed, in canvas units per second.</param>
    /// <param name="TurnSpeed">Rotation speed, in degrees per second.</param>
    /// <param name="Number">Index of the scrap. Determines its colour and the phase of its movement.</param>
    private readonly record struct Scrap(float X, float Y, float Size, float Speed, float TurnSpeed, int Number);
}
