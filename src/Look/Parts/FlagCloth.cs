using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the large flag in the flag editor. Positions are relative to the top left corner of the cloth.</summary>
public static class FlagCloth
{
    public const float Height = 588;
    public const float Width = Height * Flag.Aspect;

    /// <summary>Size of the frame around the selected sticker, as a multiple of the sticker's size.</summary>
    public const float FrameScale = 1.22f;

    /// <summary>Diameter of the handle for rotating and resizing a sticker, in canvas units.</summary>
    public const float HandleSize = 72;

    private const float PoleX = Width + 18, HemWidth = 14;

    public static void Draw(Paper p, Team team)
    {
        var cloth = Box(0, 0, Width + 10, Height, 3);
        p.Shadow(14, 7, cloth);
        p.Cut(team.Color, p.World.Tone(0), P(0.4f, -0.9f), 3, cloth);
        // Hems, and the fold at the pole.
        SKColor hem = Style.Mix(team.Color, team.Dark, 0.34f);
        p.Fill(hem, Box(0, 0, HemWidth, Height), Box(Width - 34, 0, 44, Height), Box(0, Height - HemWidth, Width, HemWidth));
    }

    /// <summary>Draws the flagpole. It is long enough to reach the bottom edge of any window.</summary>
    public static void DrawPole(Paper p)
    {
        p.Cut(p.Ink, p.World.Tone(3), P(0.8f, -0.4f), 2.5f, Box(PoleX - 10, -38, 20, 1400, 10), Disc(P(PoleX, -44), 20));
        foreach (float y in new[] { 44, Height / 2, Height - 44 })
            p.Fill(Style.Gold, Box(PoleX - 17, y - 7, 34, 14, 7));
    }

    /// <summary>Draws the frame around the selected sticker.</summary>
    public static void DrawFrame(Paper p, SKRect frame)
    {
        var outline = Box(frame.Left, frame.Top, frame.Width, frame.Height, 20);
        p.Outline(p.Ink.WithAlpha(70), 11, outline);
        p.Outline(p.World.Tone(0), 5, outline);
    }

    /// <summary>Draws the round handle for rotating and resizing the selected sticker.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the handle.</param>
    /// <param name="state">State of the handle's button.</param>
    /// <param name="isHeld">Whether the player has grabbed the handle with the keyboard or a gamepad. This turns it golden.</param>
    public static void DrawHandle(Paper p, SKPoint at, ControlState state, bool isHeld)
    {
        CardParts.Card(
            p, Disc(at, HandleSize / 2),
            isHeld ? Style.GoldDark : p.World.Tone(3.4f),
            state == ControlState.Pressed ? 0 : 5,
            CardParts.GetButtonColor(p, state, isHeld));

        // A bent double-headed arrow.
        const float r = 20;
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Fill(p.Ink, Brush([P(-0.5f * r, 0.62f * r), P(0.36f * r, 0.36f * r), P(0.62f * r, -0.5f * r)], 0.28f * r, 0.28f * r));
        p.Fill(p.Ink, Poly(2, P(0.62f * r, -1.06f * r), P(1.12f * r, -0.3f * r), P(0.14f * r, -0.34f * r)));
        p.Fill(p.Ink, Poly(2, P(-1.06f * r, 0.62f * r), P(-0.3f * r, 1.12f * r), P(-0.34f * r, 0.14f * r)));
        p.Canvas.Restore();
    }

    /// <summary>Draws the flag waving in the wind, with its stickers and pole.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="cloth">Image of the flat flag, including its stickers.</param>
    /// <param name="force">Wind strength, from 0 (still air) to 1 (storm).</param>
    /// <param name="phase">Wave phase, in radians. A full cycle moves each wave from the pole to the free end of the flag.</param>
    public static void DrawWaving(Paper p, SKImage cloth, float force, float phase)
    {
        p.Mesh(cloth, false, q =>
        {
            float along = 1 - q.X;
            float wave = MathF.Sin(along * 6.5f - phase + q.Y * 0.9f);
            float x = Width - along * Width * (1 - force * (0.07f - 0.04f * wave));
            float y = q.Y * Height * (1 - 0.06f * force * along) + force * along * (wave * 74 - 30);
            return P(x, y);
        });
        DrawPole(p);
    }
}
