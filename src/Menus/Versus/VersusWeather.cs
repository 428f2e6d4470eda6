using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Menus;

/// <summary>Draws weather effects on the versus screen, such as snow, leaves or embers. They appear behind the players' flags.</summary>
internal sealed class VersusWeather : UIScript
{
    private readonly PaperBackground background;
    private float time;

    private VersusWeather(PaperBackground background) => this.background = background;

    /// <summary>Adds weather effects to a screen.</summary>
    /// <param name="background">The screen's background. Its world determines the type of weather and the colours.</param>
    /// <param name="page">The screen.</param>
    public static void Build(PaperBackground background, RectTransform page)
    {
        var picture = new SceneObject("Weather", page).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Rect.Stretch();
        picture.Drawer = picture.Object.Add(new VersusWeather(background)).Draw;
    }

    protected override void OnFrame() => time += Time.Delta;

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        canvas.Scale(MathF.Max(size.X / Style.W, size.Y / Style.H));
        using var paper = new Paper(canvas, background.World);
        Weather.Draw(paper, DuelParts.CalmScenery.Wind, DuelParts.CalmScenery.Wind * time, time);
    }
}
