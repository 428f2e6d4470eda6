using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Menus;

/// <summary>What flies through the air of the arena's world, behind the players' flags: snow, leaves, embers.</summary>
internal sealed class VersusWeather : UIScript
{
    private readonly PaperBackground ground;
    private float time;

    private VersusWeather(PaperBackground ground) => this.ground = ground;

    /// <param name="ground">In whose light it flies.</param>
    public static void Build(PaperBackground ground, RectTransform page)
    {
        var picture = new SceneObject("Weather", page).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Rect.Stretch();
        picture.Drawer = picture.Object.Add(new VersusWeather(ground)).Draw;
    }

    protected override void OnFrame() => time += Time.Delta;

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        canvas.Scale(MathF.Max(size.X / Style.W, size.Y / Style.H));
        using var paper = new Paper(canvas, ground.World);
        Weather.Draw(paper, DuelParts.Calm.Wind, DuelParts.Calm.Wind * time, time);
    }
}
