using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of two engine features: perspective cameras and particles.</summary>
internal static class WorldScenes
{
    public static readonly IReadOnlyList<Entry> Entries = [new("scene-depth", Depth, seconds: 1.5), new("scene-sparks", Sparks, seconds: 1.5)];

    private static readonly PaperWorld world = PaperWorld.Castle;

    /// <summary>Builds five layers of hills with an archer between them. A moving perspective camera shows the parallax.</summary>
    private static void Depth()
    {
        Stage.Current.Renderer.Background = world.Tone(1);
        var camera = new SceneObject("camera").Add(new Camera { IsPerspective = true, FieldOfView = 40 });
        camera.Object.Add<CameraSway>();

        for (int i = 0; i < 5; i++)
        {
            int sheet = i;
            float baseHeight = 160 + 60 * sheet;
            var hills = new Sprite(new(6000, 900), canvas =>
            {
                using var paper = new Paper(canvas, world);
                var top = Enumerable.Range(0, 21).Select(x => Shape.P(x * 300, baseHeight + 90 * MathF.Sin(x * 1.3f + sheet * 2))).ToArray();
                Scenery.DrawSheet(paper, new Sheet(2.5f + sheet, [Scenery.Hill(top)]));
            }) { PixelsPerUnit = Style.WorldUnit };
            new SceneObject($"hills {sheet}") { Position = new(0, -5, 30 - 7.5f * sheet) }.Add<SpriteDrawing>(d => d.Sprite = hills);
        }

        var archer = Wispling.Aiming(30, Team.You);
        new SceneObject("archer") { Position = new(0, -1.5f, 14) }.Add(new Drawing(canvas =>
        {
            using var paper = new Paper(canvas, world);
            archer.Step(Time.Delta, -0.7f);
            archer.Draw(paper, default);
        }));
    }

    private static void Sparks()
    {
        Stage.Current.Renderer.Background = world.Tone(6.5f);
        new SceneObject("camera").Add<Camera>();
        new SceneObject("fountain") { Position = new(-4, -3, 0) }.Add(new Particles
        {
            Rate = 200, Loops = true, Lifetime = (0.8f, 1.4f), Direction = (70, 110), Speed = (6, 9), Force = new(0, -9.8f), Size = (0.1f, 0.3f),
            Colors = [Style.Gold, Style.GoldDark, Style.GoldDark.WithAlpha(0)],
        });
        new SceneObject("burst") { Position = new(4, 0, 0) }.Add(new Particles
        {
            Bursts = [(0, 150)], Loops = true, Duration = 1.2f, Lifetime = (0.6f, 1.2f),
            Speed = (1, 7), Drag = 2, Size = (0.1f, 0.5f), Growth = part => 1 - part,
            Colors = [SKColors.White, Style.Frost], BlendMode = SKBlendMode.Screen,
        });
    }

    /// <summary>Moves the camera slowly from side to side.</summary>
    private sealed class CameraSway : Component
    {
        protected override void OnFrame() => Transform.Position = new Vector3(3 * MathF.Sin(Time.Now), 0, -4);
    }
}
