using Kelthorn.Sound.Scores;
using SkiaSharp;

namespace Kelthorn.Tools.SoundLab;

/// <summary>
/// Draws the score of a tune as a piano roll: time runs to the right, and higher notes are further up. Each musician has their own colour.
/// </summary>
internal sealed class PianoRoll(Tune tune, IReadOnlyList<Musician> musicians)
{
    private const int BarsPerLine = 20;

    /// <summary>Height of a line of the score, in pixels.</summary>
    private const int LineHeight = 430;

    /// <summary>Height of a semitone, in pixels.</summary>
    private const float SemitoneHeight = 5.6f;

    /// <summary>Space to the left of the notes, in pixels.</summary>
    private const int LeftMargin = 20;

    /// <summary>Space above the notes, in pixels.</summary>
    private const int TopMargin = 40;

    /// <summary>MIDI number of the highest note that fits into a line.</summary>
    private const int HighestNote = 92;

    /// <summary>MIDI number of the lowest note that fits into a line.</summary>
    private const int LowestNote = 28;

    private static readonly SKColor[] colours =
    [
        new(0xE8, 0x48, 0x2C), new(0x1E, 0x8C, 0x8C), new(0xE0, 0x9A, 0x10), new(0x8A, 0x6A, 0xB8),
        new(0x14, 0x12, 0x38), new(0xC8, 0xB4, 0x90), new(0x60, 0x90, 0x40),
    ];

    /// <summary>Width of a beat, in pixels.</summary>
    private readonly float beatWidth = 1880f / BarsPerLine / tune.BeatsPerBar;

    public void Save(string file)
    {
        int bars = (int)(tune.Length / tune.BeatsPerBar);
        int lines = (bars + BarsPerLine - 1) / BarsPerLine;
        using var surface = SKSurface.Create(new SKImageInfo(1920, lines * LineHeight + TopMargin));
        surface.Canvas.Clear(PictureStyle.White);
        for (int bar = 0; bar < bars; bar++) DrawBar(surface.Canvas, bar * tune.BeatsPerBar);
        for (int i = musicians.Count - 1; i >= 0; i--) DrawMusician(surface.Canvas, i);
        foreach (var (at, chord) in tune.Harmony.Chords) surface.Canvas.DrawLabel(chord.Name, X(at) + 2, Y(at, LowestNote - 1), 15, PictureStyle.Ink);
        surface.Save(file);
    }

    /// <summary>Returns the x coordinate of a beat, in pixels.</summary>
    private float X(float at) => LeftMargin + at % (BarsPerLine * tune.BeatsPerBar) * beatWidth;

    /// <summary>Returns the y coordinate of a note, in pixels. The beat determines the line of the score.</summary>
    private float Y(float at, float semitone) =>
        TopMargin + (int)(at / BarsPerLine / tune.BeatsPerBar) * LineHeight + (HighestNote - semitone) * SemitoneHeight;

    /// <summary>Draws the grid of a bar: a vertical line at its start and a horizontal line for each C.</summary>
    private void DrawBar(SKCanvas canvas, float at)
    {
        using var paint = new SKPaint { Color = PictureStyle.GridLine };
        canvas.DrawLine(X(at), Y(at, HighestNote), X(at), Y(at, LowestNote), paint);
        for (int c = 36; c < HighestNote; c += 12) canvas.DrawLine(X(at), Y(at, c), X(at) + beatWidth * tune.BeatsPerBar, Y(at, c), paint);
    }

    /// <summary>Draws a musician's notes and name in the musician's colour.</summary>
    private void DrawMusician(SKCanvas canvas, int musician)
    {
        using var paint = new SKPaint { Color = colours[musician % colours.Length], IsAntialias = true };
        foreach (var note in tune.Notes[musicians[musician].Name])
        {
            float x = X(note.Beat);
            float y = Y(note.Beat, note.Pitch.Semitone + .45f);
            canvas.DrawRoundRect(x, y, Math.Max(3, note.Length * beatWidth - 2), 5, 2, 2, paint);
        }
        canvas.DrawLabel(musicians[musician].Name, 20 + musician * 110, 20, 15, paint.Color);
    }
}
