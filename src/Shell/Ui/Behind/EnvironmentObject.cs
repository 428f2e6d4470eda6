using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Something that a time of the year adds to what lies behind the menus.</summary>
public sealed class EnvironmentObject(EnvironmentObjectConfig config) : UIScript
{
    /// <summary>Whether it is seen in the camp alone, not in front of all other backgrounds too.</summary>
    public bool CampOnly => config.CampOnly;

    public static void Register()
    {
        Register("Fog", Festival.Fog);
        Register("Sparks", Festival.Sparks);
        Templates.Register("Environment/Flakes", static parent =>
        {
            var flakes = new SceneObject("Flakes", parent);
            flakes.Add(new Sketch { Drawer = DrawFlakes }).Rect.Stretch();
            return flakes;
        });
    }

    /// <summary>All of the current look.</summary>
    internal static IReadOnlyList<EnvironmentObject> Build(Transform parent) => [.. EnvironmentManager.Current.OtherEventObjects.Select(config =>
    {
        var place = new SceneObject(config.Template, parent);
        place.Rect.Stretch();
        if (Templates.Create(config.Template, place.Rect) is { } effect && config.SchedulePartcles.Count > 0) place.Add(new EnvironmentSchedule(config.SchedulePartcles, effect));
        return place.Add(new EnvironmentObject(config));
    })];

    /// <summary>A drawing that belongs to that of the camp.</summary>
    private static void Register(string name, Action<Paper, float> draw) => Templates.Register($"Environment/{name}", parent =>
    {
        var effect = new SceneObject(name, parent);
        effect.Add(new Sketch
        {
            Drawer = (canvas, _) =>
            {
                using var paper = new Paper(canvas, PaperWorld.Camp);
                draw(paper, Time.Now);
            },
        });
        effect.Add<PaperFrame>();
        return effect;
    });

    /// <summary>From side to side, however wide the window is.</summary>
    private static void DrawFlakes(SKCanvas canvas, Vector2 size)
    {
        canvas.Scale(MathF.Max(size.X / Style.W, size.Y / Style.H));
        using var paper = new Paper(canvas, PaperWorld.Camp);
        Festival.Flakes(paper, Time.Now);
    }
}
