using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the pictures on arena and game mode cards, which measure <see cref="Width"/> by <see cref="Height"/> canvas units.
/// </summary>
public static class ArenaView
{
    public const float Width = 396, Height = 352;

    /// <summary>y coordinate of the ground under targets and archers, on the 1920 x 1080 canvas.</summary>
    private const float GroundY = 800;

    /// <summary>Scale at which the 1920 x 1080 canvas is drawn in a picture.</summary>
    private const float Scale = 0.48f;

    /// <summary>Draws an arena's scenery at its usual time of day.</summary>
    public static void World(Paper p, SKPath window) => DrawInWindow(p, window, 675, DrawScenery);

    /// <summary>Draws an arena's scenery at dusk.</summary>
    public static void Dusk(Paper p, SKPath window)
    {
        using var dusk = new Paper(p.Canvas, p.World.Dusk());
        World(dusk, window);
    }

    /// <summary>Draws a target with two arrows in it, for the training mode.</summary>
    public static void Training(Paper p, SKPath window) => DrawInWindow(p, window, 605, static p =>
    {
        DrawHill(p, P(500, 850), P(800, 812), P(1030, GroundY), P(1260, 812), P(1600, 860));
        SKPoint at = P(1010, 560);
        foreach (int side in new[] { -1, 1 })
            p.Line(at, P(at.X + side * 90, GroundY + 8), 20, p.Ink);
        foreach (var (r, tone) in new[] { (168f, 8f), (150f, 0f), (112f, 3.4f), (74f, 0f), (36f, 8f) })
            p.Fill(p.World.Tone(tone), Disc(at, r));
        Arrow.Draw(p, at + P(-92, -52), 100, -24, ArrowKind.Plain, true);
        Arrow.Draw(p, at + P(-60, 96), 100, -8, ArrowKind.Plain, true);
    });

    /// <summary>Draws two archers on the same hill, for the two-player mode.</summary>
    public static void TwoPlayers(Paper p, SKPath window) => DrawInWindow(p, window, 605, static p =>
    {
        DrawHill(p, P(500, 850), P(800, 812), P(1030, GroundY), P(1260, 812), P(1600, 860));
        Wispling.Still("hero", Team.You).Draw(p, P(880, GroundY + 6), 116);
        Wispling.Still("hero", Team.Rival, wind: 0.7f).Draw(p, P(1180, GroundY + 6), 116);
    });

    /// <summary>Draws two archers on hills far apart, for duels that players join with a code.</summary>
    public static void ByCode(Paper p, SKPath window) => DrawInWindow(p, window, 605, static p =>
    {
        DrawHill(p, P(500, 786), P(780, 772), P(900, 800), P(1020, 910), P(1140, 800), P(1260, 772), P(1600, 786));
        Wispling.Aiming(40, Team.You).Draw(p, P(780, 776), 92);
        Wispling.Still("idle", Team.Rival, wind: 0.7f).Draw(p, P(1262, 776), 92);
        Arrow.Dots(p, new(P(900, 580), P(260, -360), 900, 0), 0.05f, 7);
    });

    /// <summary>
    /// Draws a picture, such as <see cref="World"/>, scaled to fill an area of any size. The sides or the bottom may be cropped.
    /// </summary>
    public static void DrawToFill(Paper p, SKPath window, Action<Paper, SKPath> view)
    {
        SKRect r = window.Bounds;
        float scale = MathF.Max(r.Width / Width, r.Height / Height);
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        p.Canvas.Translate(r.MidX, r.Top);
        p.Canvas.Scale(scale);
        p.Canvas.Translate(-Width / 2, 0);
        view(p, Box(0, 0, Width, Height, 0));
        p.Canvas.Restore();
    }

    /// <summary>Covers the picture of a locked arena with brambles and a padlock.</summary>
    public static void DrawLocked(Paper p, SKPath window)
    {
        SKRect r = window.Bounds;
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        p.Fill(p.World.Tone(6).WithAlpha(190), window);
        SKPath[] stems = [
            .. Scenery.Bramble(26, P(r.Left - 20, r.Top + 70), P(r.MidX - 80, r.Top + 150), P(r.MidX + 60, r.Top + 230), P(r.Right + 30, r.Top + 250)),
            .. Scenery.Bramble(24, P(r.Right + 20, r.Top + 40), P(r.MidX + 70, r.Top + 110), P(r.MidX - 60, r.Top + 250), P(r.Left - 10, r.Bottom - 40)),
            .. Scenery.Bramble(20, P(r.MidX + 90, r.Bottom + 20), P(r.MidX + 120, r.Top + 190), P(r.MidX + 30, r.Top + 60), P(r.MidX - 30, r.Top - 20))];
        p.Shadow(8, 8, stems);
        p.Cut(p.World.Tone(7.3f), p.World.Tone(5.6f), P(0, -1), 2.5f, stems);
        p.Canvas.Restore();
        p.HoleShadow(4, window);
        Icons.Draw(p, Icon.Lock, P(r.MidX, r.MidY), 44);
    }

    /// <summary>
    /// Draws a scaled-down section of the 1920 x 1080 canvas, clipped to <paramref name="window"/>. <paramref name="left"/> is the canvas x
    /// coordinate at its left edge.
    /// </summary>
    private static void DrawInWindow(Paper p, SKPath window, float left, Action<Paper> draw)
    {
        SKRect r = window.Bounds;
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        p.Canvas.Translate(r.Left, r.Top);
        p.Canvas.Scale(Scale);
        p.Canvas.Translate(-left, -206);
        draw(p);
        p.Canvas.Restore();
        p.HoleShadow(4, window);
    }

    private static void DrawScenery(Paper p) => Scenery.DrawWorld(p, DuelParts.CalmScenery);

    private static void DrawHill(Paper p, params SKPoint[] top)
    {
        DrawScenery(p);
        Scenery.DrawSheet(p, new(7, [Scenery.Hill(top)]));
    }
}
