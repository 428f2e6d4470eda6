using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A large flag that hangs flat and still from its pole, to be painted on. All is measured from the upper left corner of the cloth.</summary>
public static class FlagCloth
{
    public const float Height = 588, Width = Height * Flag.Aspect;

    /// <summary>How much wider than its sticker a frame is.</summary>
    public const float FrameRoom = 1.22f;

    /// <summary>Of the disc by which a sticker is turned and stretched.</summary>
    public const float HandleSize = 72;

    private const float Pole = Width + 18, Hem = 14;

    public static void Draw(Paper p, Team team)
    {
        var cloth = Box(0, 0, Width + 10, Height, 3);
        p.Shadow(14, 7, cloth);
        p.Cut(team.Color, p.World.Tone(0), P(0.4f, -0.9f), 3, cloth);
        // Hems, and the fold at the pole.
        SKColor hem = Style.Mix(team.Color, team.Dark, 0.34f);
        p.Fill(hem, Box(0, 0, Hem, Height), Box(Width - 34, 0, 44, Height), Box(0, Height - Hem, Width, Hem));
    }

    /// <summary>Reaches down beyond every window.</summary>
    public static void DrawPole(Paper p)
    {
        p.Cut(p.Ink, p.World.Tone(3), P(0.8f, -0.4f), 2.5f, Box(Pole - 10, -38, 20, 1400, 10), Disc(P(Pole, -44), 20));
        foreach (float y in new[] { 44, Height / 2, Height - 44 })
            p.Fill(Style.Gold, Box(Pole - 17, y - 7, 34, 14, 7));
    }

    /// <summary>Round the sticker that was touched.</summary>
    public static void DrawFrame(Paper p, SKRect frame)
    {
        var outline = Box(frame.Left, frame.Top, frame.Width, frame.Height, 20);
        p.Outline(p.Ink.WithAlpha(70), 11, outline);
        p.Outline(p.World.Tone(0), 5, outline);
    }

    /// <summary>On a corner of the frame: a bent arrow with two heads, to turn and stretch.</summary>
    /// <param name="held">By keys, which have nothing to pull.</param>
    public static void DrawHandle(Paper p, SKPoint at, ControlState state, bool held)
    {
        CardParts.Card(p, Disc(at, HandleSize / 2), held ? Style.GoldDark : p.World.Tone(3.4f), state == ControlState.Pressed ? 0 : 5, CardParts.ButtonFace(p, state, held));
        const float r = 20;
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Fill(p.Ink, Brush([P(-0.5f * r, 0.62f * r), P(0.36f * r, 0.36f * r), P(0.62f * r, -0.5f * r)], 0.28f * r, 0.28f * r));
        p.Fill(p.Ink, Poly(2, P(0.62f * r, -1.06f * r), P(1.12f * r, -0.3f * r), P(0.14f * r, -0.34f * r)));
        p.Fill(p.Ink, Poly(2, P(-1.06f * r, 0.62f * r), P(-0.3f * r, 1.12f * r), P(-0.34f * r, 0.14f * r)));
        p.Canvas.Restore();
    }

    /// <summary>The wind takes it, with all that is stuck on it.</summary>
    /// <param name="cloth">As it hung.</param>
    /// <param name="force">0 hangs still, 1 is a storm.</param>
    /// <param name="time">Grows by a full turn while a wave runs from the pole to the end.</param>
    public static void DrawWaving(Paper p, SKImage cloth, float force, float time)
    {
        p.Mesh(cloth, false, q =>
        {
            float along = 1 - q.X, wave = MathF.Sin(along * 6.5f - time + q.Y * 0.9f);
            return P(Width - along * Width * (1 - force * (0.07f - 0.04f * wave)), q.Y * Height * (1 - 0.06f * force * along) + force * along * (wave * 74 - 30));
        });
        DrawPole(p);
    }
}
