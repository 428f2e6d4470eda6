/*
 * Draws a tune's score as a PNG that wraps into lines of 20 bars. Save sizes the image, then
 * paints the grid, the notes and finally the chord names, so later layers cover earlier ones. X
 * and Y turn a beat into a position on the right line.
 */
using Kelthorn.Sound.Scores;
using SkiaSharp;

namespace Kelthorn.Tools.SoundLab;

/// <summary>A score as a picture: time to the right, pitch upwards, a colour for each player, chords below.</summary>
internal sealed class Roll(Tune tune, IReadOnlyList<Player> pitched)
{
    private const int BarsPerLine = 20, Height = 430, Highest = 92, Lowest = 28;

    private static readonly SKColor[] inks =
    [
        new(0xE8, 0x48, 0x2C), new(0x1E, 0x8C, 0x8C), new(0xE0, 0x9A, 0x10), new(0x8A, 0x6A, 0xB8), new(0x14, 0x12, 0x38), new(0xC8, 0xB4, 0x90), new(0x60, 0x90, 0x40),
    ];

    /// <summary>
    /// With 4 beats per bar, this is 1880 / 20 / 4 = 23.5.
    /// </summary>
    private readonly float beat = 1880f / BarsPerLine / tune.Beats;         // pixels

    public void Save(string file)
    {
        // Rounds the number of lines up: 41 bars need 60 / 20 = 3.
        int bars = (int)(tune.Length / tune.Beats), lines = (bars + BarsPerLine - 1) / BarsPerLine;
        using var surface = SKSurface.Create(new SKImageInfo(1920, lines * Height + 40));
        surface.Canvas.Clear(Paper.White);
        for (int bar = 0; bar < bars; bar++) DrawBar(surface.Canvas, bar * tune.Beats);
        // Goes backwards so that the first player's notes end up on top.
        for (int i = pitched.Count - 1; i >= 0; i--) DrawPlayer(surface.Canvas, i);
        foreach (var (at, chord) in tune.Harmony.Chords) surface.Canvas.Write(chord.Name, X(at) + 2, Y(at, Lowest - 1), 15, Paper.Ink);
        surface.Save(file);
    }

    private float X(float at) => 20 + at % (BarsPerLine * tune.Beats) * beat;

    private float Y(float at, float semitone) => 40 + (int)(at / BarsPerLine / tune.Beats) * Height + (Highest - semitone) * 5.6f;

    private void DrawBar(SKCanvas canvas, float at)
    {
        using var paint = new SKPaint { Color = Paper.Line };
        canvas.DrawLine(X(at), Y(at, Highest), X(at), Y(at, Lowest), paint);
        for (int c = 36; c < Highest; c += 12) canvas.DrawLine(X(at), Y(at, c), X(at) + beat * tune.Beats, Y(at, c), paint);
    }

    private void DrawPlayer(SKCanvas canvas, int player)
    {
        using var paint = new SKPaint { Color = inks[player % inks.Length], IsAntialias = true };
        foreach (var note in tune.Notes[pitched[player].Name])
        {
            // The offset of .45 semitones is about half the bar's height, which centres it on its
            // pitch.
            canvas.DrawRoundRect(X(note.Beat), Y(note.Beat, note.Pitch.Semitone + .45f), Math.Max(3, note.Length * beat - 2), 5, 2, 2, paint);
        }
        canvas.Write(pitched[player].Name, 20 + player * 110, 20, 15, paint.Color);
    }
}
