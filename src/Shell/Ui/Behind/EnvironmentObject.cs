using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>A seasonal effect in front of the menu backgrounds, such as fog or falling snow.</summary>
public sealed class EnvironmentObject(EnvironmentObjectConfig config) : UIScript
{
    /// <summary>Whether the effect only appears in front of the camp background, rather than in front of all menu backgrounds.</summary>
    public bool CampOnly => config.CampOnly;

    /// <summary>Registers the templates of all seasonal effects.</summary>
    public static void Register()
    {
        Register("Fog", Festival.DrawFog);
        Register("Sparks", Festival.DrawFireworks);
        Templates.Register("Environment/Flakes", static parent =>
        {
            var flakes = new SceneObject("Flakes", parent);
            flakes.Add(new Sketch { Drawer = DrawFlakes }).Rect.Stretch();
            return flakes;
        });
    }

    /// <summary>Creates the effects of the current season.</summary>
    internal static IReadOnlyList<EnvironmentObject> CreateAll(Transform parent) => [.. EnvironmentManager.Current.OtherEventObjects.Select(config =>
    {
        var container = new SceneObject(config.Template, parent);
        container.Rect.Stretch();
        if (Templates.Create(config.Template, container.Rect) is { } effect && config.SchedulePartcles.Count > 0)
            container.Add(new EnvironmentSchedule(config.SchedulePartcles, effect));
        return container.Add(new EnvironmentObject(config));
    })];

    /// <summary>Registers the template of an effect that is aligned with the camp background.</summary>
    private static void Register(string name, Action<Paper, float> draw) => Templates.Register($"Environment/{name}", parent =>
    {
        var effect = new SceneObject(name, parent);
        effect.Add(new Sketch
        {
            Drawer = (canvas, _) =>
            {
                using var paper = new Paper(canvas, PaperWorld.Camp);
                draw(paper, Time.WrappedNow);
            },
        });
        effect.Add<PaperFrame>();
        return effect;
    });

    /// <summary>Draws falling snow across the whole window, whatever its aspect ratio.</summary>
    private static void DrawFlakes(SKCanvas canvas, Vector2 size)
    {
        canvas.Scale(MathF.Max(size.X / Style.W, size.Y / Style.H));
        using var paper = new Paper(canvas, PaperWorld.Camp);
        Festival.DrawSnowflakes(paper, Time.WrappedNow);
    }
}
