using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheets of the archers' animations. Each row shows successive frames of one animation.</summary>
internal static class WisplingSheets
{
    private const int Frames = 9;
    private const float Left = 60, Top = 170, RowHeight = 290, RowGap = 56, HeadSize = 56, Wind = -0.4f;

    private static readonly Outfit outfit = Outfit.Of("HatWizard", "BowDragon");

    public static IEnumerable<Entry> Entries =>
    [
        CreateSheet(
            "wispling-idle", "Idle", "He breathes, sways, blinks, and now and then he fidgets.", ("idle", 1, 4), ("fidget", 1, 0),
            ("fidget", 2, 0)),
        CreateSheet("wispling-hit", "Hit", "Blows to the head, the belly and the leg.", ("head", 1, 0), ("belly", 1, 0), ("leg", 1, 0)),
        CreateSheet(
            "wispling-death", "Death", "By the head, the chest and the leg; he stays as he lies.", ("die-head", 1, 0), ("die-chest", 1, 0),
            ("die-leg", 1, 0)),
        CreateSheet("wispling-win", "Victory", "Three of his winning moves.", ("win", 1, 0), ("win", 2, 0), ("win", 5, 0)),
        new("wispling-aim", PaperWorld.Castle, Aim, Height(2)),
        new("wispling-shot", PaperWorld.Castle, Shot, Height(2)),
    ];

    private static float Height(int rows) => Top + rows * (RowHeight + RowGap) + 20;

    /// <summary>Creates a sheet with one row per animation. Pass 0 as an animation's duration to show its full length.</summary>
    private static Entry CreateSheet(string name, string title, string about, params (string Kind, int Variant, float Seconds)[] moves) =>
        new(name, PaperWorld.Castle, p =>
        {
            Board.DrawTitle(p, title, about);
            for (int row = 0; row < moves.Length; row++)
            {
                var (kind, variant, seconds) = moves[row];
                Wispling archer = Wispling.Still("idle", Team.You, outfit, Wind);
                archer.Motion.Play(kind, variant);
                DrawFrames(p, row, $"{kind} {variant}", archer, seconds > 0 ? seconds : archer.Motion.Move.Length, _ => { });
            }
        }, Height(moves.Length));

    private static void Aim(Paper p)
    {
        Board.DrawTitle(p, "Aim", "Arrow taken, string drawn, then up and down at full draw.");
        DrawFrames(p, 0, "take", CreateArcherTakingArrow(), 1.2f, _ => { });
        Wispling archer = Wispling.Aiming(20, Team.You, outfit, Wind, pull: 0, arrow: ArrowKind.Ice);
        DrawFrames(p, 1, "aim", archer, 3, time => archer.Aim(20 + 45 * MathF.Sin(time * 2), MathF.Min(1, time)));
    }

    private static void Shot(Paper p)
    {
        Board.DrawTitle(p, "Shot", "The string is let go after a quarter of a second.");
        for (int row = 0; row < 2; row++)
        {
            var (angle, team) = row == 0 ? (20, Team.You) : (60, Team.Rival);
            Wispling archer = Wispling.Aiming(angle, team, outfit, Wind, arrow: ArrowKind.Fire);
            DrawFrames(p, row, row == 0 ? "at 20 degrees" : "at 60 degrees", archer, 1.2f, time =>
            {
                if (time >= 0.25f && archer.ArrowInHand != null)
                    archer.Shoot();
            });
        }
    }

    /// <summary>Creates an archer who has just started to take an arrow.</summary>
    private static Wispling CreateArcherTakingArrow()
    {
        Wispling archer = Wispling.Still("idle", Team.You, outfit, Wind);
        archer.Motion.SetStance("ready");
        archer.Motion.MiddleReached += _ => archer.ArrowInHand = ArrowKind.Ice;
        archer.Motion.Play("take");
        return archer;
    }

    /// <summary>
    /// Plays an archer's animation for the given time and draws evenly spaced frames of it in a row. Calls <paramref name="onStep"/> with
    /// the elapsed time before each simulation step.
    /// </summary>
    private static void DrawFrames(Paper p, int row, string name, Wispling archer, float seconds, Action<float> onStep)
    {
        const float frameWidth = (Style.W - 2 * Left) / Frames, stepTime = 1 / 60f;
        float y = Top + row * (RowHeight + RowGap), ground = y + RowHeight - 34;
        SKPath panel = Box(Left, y, Style.W - 2 * Left, RowHeight, Style.CornerRadius);
        p.Fill(p.World.Tone(1.3f), panel);
        p.Canvas.Save();
        p.Canvas.ClipPath(panel, antialias: true);
        p.Cut(p.World.Tone(7), p.World.Tone(1), P(0, -1), 4, Box(Left, ground, Style.W, 60));

        int frameIndex = 0;
        for (float time = 0; frameIndex < Frames; time += stepTime)
        {
            if (time >= seconds * frameIndex / (Frames - 1) - stepTime / 2)
            {
                archer.Draw(p, P(Left + (frameIndex + 0.5f) * frameWidth, ground), HeadSize);
                p.Text($"{time:0.00}", Left + (frameIndex + 0.5f) * frameWidth, y + RowHeight - 9, 20, p.World.Tone(1), SKTextAlign.Center, heavy: false);
                frameIndex++;
            }
            onStep(time);
            archer.Step(stepTime, Wind);
        }

        p.Canvas.Restore();
        p.Text(name, Left + 4, y - 12, 23, p.World.Tone(1));
    }
}
