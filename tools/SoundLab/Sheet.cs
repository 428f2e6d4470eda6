using Kelthorn.Sound.Synthesis;
using SkiaSharp;

namespace Kelthorn.Tools.SoundLab;

/// <summary>
/// Draws spectrograms of sounds, each with its waveform below. Frequencies from 60 Hz to 20 kHz run upwards, and louder ones are darker.
/// </summary>
internal static class Sheet
{
    private const int Margin = 20;

    /// <summary>Space between pictures, in pixels.</summary>
    private const int Gap = 16;

    /// <summary>Height of the label below a picture, in pixels.</summary>
    private const int Label = 24;

    /// <summary>Height of the page title, in pixels.</summary>
    private const int Head = 56;

    /// <summary>Height of a tune's picture, in pixels.</summary>
    private const int StripHeight = 226;

    /// <summary>
    /// Draws all sounds on one page and saves it as a PNG file. Effects are in a grid, and tunes below fill the width of the page.
    /// </summary>
    public static void Save(string file, string title, IReadOnlyList<(string Name, Stereo Sound)> sounds, IReadOnlyList<(string Name, Stereo Sound)> tunes)
    {
        int columns = sounds.Count switch { 0 => 5, < 5 => sounds.Count, > 60 => 9, _ => 5 };
        int wide = sounds.Count is > 0 and < 7 ? 420 : 300;
        int high = wide / 2;
        int rows = (sounds.Count + columns - 1) / columns;
        int width = columns * (wide + Gap) + 2 * Margin - Gap;
        int below = Head + rows * (high + Gap + Label);

        using var surface = SKSurface.Create(new SKImageInfo(width, below + tunes.Count * (StripHeight + Gap + Label)));
        surface.Canvas.Clear(new SKColor(0x3A, 0x2E, 0x5E));
        surface.Canvas.Write(title, Margin, 36, 24, Paper.White);

        var pictures = sounds.AsParallel().AsOrdered().Select(s => Draw(s.Sound, wide, high)).ToArray();
        for (int i = 0; i < pictures.Length; i++)
        {
            Place(surface.Canvas, sounds[i], pictures[i], Margin + i % columns * (wide + Gap), Head + i / columns * (high + Gap + Label));
        }

        var strips = tunes.AsParallel().AsOrdered().Select(s => Draw(s.Sound, width - 2 * Margin, StripHeight)).ToArray();
        for (int i = 0; i < strips.Length; i++) Place(surface.Canvas, tunes[i], strips[i], Margin, below + i * (StripHeight + Gap + Label));

        surface.Save(file);
    }

    /// <summary>Draws a finished picture and its label on the page, and disposes of the picture.</summary>
    private static void Place(SKCanvas canvas, (string Name, Stereo Sound) sound, SKBitmap picture, float x, float y)
    {
        canvas.DrawBitmap(picture, x, y, SKSamplingOptions.Default);
        canvas.Write($"{sound.Name}  {sound.Sound.Seconds:0.00} s", x, y + picture.Height + 19, 15, Paper.White);
        picture.Dispose();
    }

    private static SKBitmap Draw(Stereo sound, int wide, int high)
    {
        var picture = new SKBitmap(wide, high);
        int size = sound.Seconds > 3 ? 4096 : 1024;
        int wave = high / 6;                                // height of the waveform, in pixels
        var moments = Enumerable.Range(0, wide).Select(x => Spectrum.At(sound, Frame(sound, x, wide) - size / 2, size)).ToArray();
        float max = moments.Max(m => m.Max());
        for (int x = 0; x < wide; x++)
        {
            DrawSpectrum(picture, x, high - wave, moments[x], max);
            DrawWave(picture, x, high - wave, wave, sound);
        }
        return picture;
    }

    /// <summary>Returns the audio frame at which a column of the picture starts.</summary>
    private static int Frame(Stereo sound, int x, int wide) => (int)((long)x * sound.Length / wide);

    /// <summary>Draws a column of the spectrogram.</summary>
    private static void DrawSpectrum(SKBitmap picture, int x, int high, float[] moment, float max)
    {
        const float lowestHz = 60;
        const float highestRatio = 333;                     // highest frequency (20 kHz) divided by the lowest
        const float decibelRange = 70;                      // difference between the darkest and the lightest colour

        float step = (float)Synth.Rate / 2 / moment.Length;
        for (int y = 0; y < high; y++)
        {
            float low = lowestHz * MathF.Pow(highestRatio, (float)(high - y - 1) / high);
            float top = lowestHz * MathF.Pow(highestRatio, (float)(high - y) / high);
            float power = 0;
            for (int i = (int)(low / step); i <= Math.Min(moment.Length - 1, (int)(top / step)); i++) power = Math.Max(power, moment[i]);

            bool isLine = new[] { 100f, 1000f, 10000f }.Any(hz => low <= hz && hz < top);
            float dark = 1 + 10 * MathF.Log10(power / max + 1e-12f) / decibelRange;
            picture.SetPixel(x, y, Shade(isLine ? Paper.Line : Paper.White, dark));
        }
    }

    /// <summary>Draws a column of the waveform.</summary>
    private static void DrawWave(SKBitmap picture, int x, int top, int high, Stereo sound)
    {
        int from = Frame(sound, x, picture.Width);
        int to = Math.Min(sound.Length, Math.Max(from + 1, Frame(sound, x + 1, picture.Width)));
        float peak = 0;
        for (int i = from; i < to; i++) peak = Math.Max(peak, Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])));
        for (int y = 0; y < high; y++) picture.SetPixel(x, top + y, Math.Abs(y - high / 2f) <= peak * high / 2 ? Paper.Warm : Paper.Ink);
    }

    /// <summary>Returns the colour for a loudness from 0 to 1: first the background colour, then orange, then dark blue.</summary>
    private static SKColor Shade(SKColor paper, float dark)
    {
        float warm = Math.Clamp(dark * 2, 0, 1);
        float ink = Math.Clamp(dark * 2 - 1, 0, 1);
        return new(
            Mix(paper.Red, Paper.Warm.Red, Paper.Ink.Red),
            Mix(paper.Green, Paper.Warm.Green, Paper.Ink.Green),
            Mix(paper.Blue, Paper.Warm.Blue, Paper.Ink.Blue));

        byte Mix(byte p, byte m, byte i) => (byte)(p + (m - p) * warm + (i - m) * ink);
    }
}
