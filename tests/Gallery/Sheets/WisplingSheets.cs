using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheets of wisplings in motion. Each row shows the frames of one movement.</summary>
internal static class WisplingSheets
{
    private const int Frames = 9;
    private const float Left = 60, Top = 170, High = 290, Between = 56, Head = 56, Wind = -0.4f;

    private static readonly Outfit outfit = Outfit.Of("HatWizard", "BowDragon");

    public static IEnumerable<Entry> Entries =>
    [
        Of(
            "wispling-idle", "Idle", "He breathes, sways, blinks, and now and then he fidgets.", ("idle", 1, 4), ("fidget", 1, 0),
            ("fidget", 2, 0)),
        Of("wispling-hit", "Hit", "Blows to the head, the belly and the leg.", ("head", 1, 0), ("belly", 1, 0), ("leg", 1, 0)),
        Of(
            "wispling-death", "Death", "By the head, the chest and the leg; he stays as he lies.", ("die-head", 1, 0), ("die-chest", 1, 0),
            ("die-leg", 1, 0)),
        Of("wispling-win", "Victory", "Three of his winning moves.", ("win", 1, 0), ("win", 2, 0), ("win", 5, 0)),
        new("wispling-aim", PaperWorld.Castle, Aim, Height(2)),
        new("wispling-shot", PaperWorld.Castle, Shot, Height(2)),
    ];

    private static float Height(int rows) => Top + rows * (High + Between) + 20;

    /// <summary>Creates a sheet with a row for each move. Pass 0 seconds to show the whole move.</summary>
    private static Entry Of(string name, string title, string about, params (string Kind, int Variant, float Seconds)[] moves) =>
        new(name, PaperWorld.Castle, p =>
        {
            Board.Title(p, title, about);
            for (int row = 0; row < moves.Length; row++)
            {
                var (kind, variant, seconds) = moves[row];
                Wispling archer = Wispling.Still("idle", Team.You, outfit, Wind);
                archer.Motion.Play(kind, variant);
                Strip(p, row, $"{kind} {variant}", archer, seconds > 0 ? seconds : archer.Motion.Move.Length, _ => { });
            }
        }, Height(moves.Length));

    private static void Aim(Paper p)
    {
        Board.Title(p, "Aim", "Arrow taken, string drawn, then up and down at full draw.");
        Strip(p, 0, "take", Taking(), 1.2f, _ => { });
        Wispling archer = Wispling.Aiming(20, Team.You, outfit, Wind, pull: 0, arrow: ArrowKind.Ice);
        Strip(p, 1, "aim", archer, 3, time => archer.Aim(20 + 45 * MathF.Sin(time * 2), MathF.Min(1, time)));
    }

    private static void Shot(Paper p)
    {
        Board.Title(p, "Shot", "The string is let go after a quarter of a second.");
        for (int row = 0; row < 2; row++)
        {
            Wispling archer = Wispling.Aiming(row == 0 ? 20 : 60, row == 0 ? Team.You : Team.Rival, outfit, Wind, arrow: ArrowKind.Fire);
            Strip(p, row, row == 0 ? "at 20 degrees" : "at 60 degrees", archer, 1.2f, time =>
            {
                if (time >= 0.25f && archer.InHand != null)
                    archer.Shoot();
            });
        }
    }

    /// <summary>Creates an archer that takes an arrow.</summary>
    private static Wispling Taking()
    {
        Wispling archer = Wispling.Still("idle", Team.You, outfit, Wind);
        archer.Motion.Stand("ready");
        archer.Motion.MiddleReached += _ => archer.InHand = ArrowKind.Ice;
        archer.Motion.Play("take");
        return archer;
    }

    /// <summary>Draws a row of pictures of an archer, at evenly spaced times from 0 to <paramref name="seconds"/>.</summary>
    private static void Strip(Paper p, int row, string name, Wispling archer, float seconds, Action<float> live)
    {
        const float wide = (Style.W - 2 * Left) / Frames, frame = 1 / 60f;
        float y = Top + row * (High + Between), ground = y + High - 34;
        SKPath panel = Box(Left, y, Style.W - 2 * Left, High, Style.Round);
        p.Fill(p.World.Tone(1.3f), panel);
        p.Canvas.Save();
        p.Canvas.ClipPath(panel, antialias: true);
        p.Cut(p.World.Tone(7), p.World.Tone(1), P(0, -1), 4, Box(Left, ground, Style.W, 60));

        int shown = 0;
        for (float time = 0; shown < Frames; time += frame)
        {
            if (time >= seconds * shown / (Frames - 1) - frame / 2)
            {
                archer.Draw(p, P(Left + (shown + 0.5f) * wide, ground), Head);
                p.Text($"{time:0.00}", Left + (shown + 0.5f) * wide, y + High - 9, 20, p.World.Tone(1), SKTextAlign.Center, heavy: false);
                shown++;
            }
            live(time);
            archer.Step(frame, Wind);
        }

        p.Canvas.Restore();
        p.Text(name, Left + 4, y - 12, 23, p.World.Tone(1));
    }
}
