using Kelthorn.Sound.Synthesis;
using SkiaSharp;

namespace Kelthorn.Tools.SoundLab;

/// <summary>
/// Draws spectrograms of sounds, each with its waveform below. Frequencies from 60 Hz to 20 kHz run upwards, and louder ones are darker.
/// </summary>
internal static class SpectrogramSheet
{
    private const int Margin = 20;

    /// <summary>Space between spectrograms, in pixels.</summary>
    private const int Gap = 16;

    /// <summary>Height of the label below a spectrogram, in pixels.</summary>
    private const int LabelHeight = 24;

    /// <summary>Height of the page title, in pixels.</summary>
    private const int TitleHeight = 56;

    /// <summary>Height of a tune's spectrogram including its waveform, in pixels.</summary>
    private const int TuneHeight = 226;

    /// <summary>
    /// Draws spectrograms of all sounds on one page and saves the page as a PNG file. Effects are arranged in a grid, with full-width tunes
    /// below.
    /// </summary>
    public static void Save(
        string file, string title, IReadOnlyList<(string Name, StereoSound Sound)> sounds, IReadOnlyList<(string Name, StereoSound Sound)> tunes)
    {
        int columns = sounds.Count switch { 0 => 5, < 5 => sounds.Count, > 60 => 9, _ => 5 };
        int pictureWidth = sounds.Count is > 0 and < 7 ? 420 : 300;
        int pictureHeight = pictureWidth / 2;
        int rows = (sounds.Count + columns - 1) / columns;
        int width = columns * (pictureWidth + Gap) + 2 * Margin - Gap;
        int tunesTop = TitleHeight + rows * (pictureHeight + Gap + LabelHeight);

        using var surface = SKSurface.Create(new SKImageInfo(width, tunesTop + tunes.Count * (TuneHeight + Gap + LabelHeight)));
        surface.Canvas.Clear(new SKColor(0x3A, 0x2E, 0x5E));
        surface.Canvas.DrawLabel(title, Margin, 36, 24, PictureStyle.White);

        var pictures = sounds.AsParallel().AsOrdered().Select(s => DrawPicture(s.Sound, pictureWidth, pictureHeight)).ToArray();
        for (int i = 0; i < pictures.Length; i++)
        {
            DrawOnPage(
                surface.Canvas, sounds[i], pictures[i],
                Margin + i % columns * (pictureWidth + Gap), TitleHeight + i / columns * (pictureHeight + Gap + LabelHeight));
        }

        var tunePictures = tunes.AsParallel().AsOrdered().Select(s => DrawPicture(s.Sound, width - 2 * Margin, TuneHeight)).ToArray();
        for (int i = 0; i < tunePictures.Length; i++)
            DrawOnPage(surface.Canvas, tunes[i], tunePictures[i], Margin, tunesTop + i * (TuneHeight + Gap + LabelHeight));

        surface.Save(file);
    }

    /// <summary>Draws a finished spectrogram and its label on the page, and disposes of its bitmap.</summary>
    private static void DrawOnPage(SKCanvas canvas, (string Name, StereoSound Sound) sound, SKBitmap picture, float x, float y)
    {
        canvas.DrawBitmap(picture, x, y, SKSamplingOptions.Default);
        canvas.DrawLabel($"{sound.Name}  {sound.Sound.Seconds:0.00} s", x, y + picture.Height + 19, 15, PictureStyle.White);
        picture.Dispose();
    }

    private static SKBitmap DrawPicture(StereoSound sound, int width, int height)
    {
        var picture = new SKBitmap(width, height);
        int size = sound.Seconds > 3 ? 4096 : 1024;
        int waveHeight = height / 6;                        // height of the waveform, in pixels
        var moments = Enumerable.Range(0, width).Select(x => Spectrum.GetPower(sound, GetFrame(sound, x, width) - size / 2, size)).ToArray();
        float max = moments.Max(m => m.Max());
        for (int x = 0; x < width; x++)
        {
            DrawSpectrum(picture, x, height - waveHeight, moments[x], max);
            DrawWave(picture, x, height - waveHeight, waveHeight, sound);
        }
        return picture;
    }

    /// <summary>Returns the first audio frame shown in a pixel column of a spectrogram.</summary>
    private static int GetFrame(StereoSound sound, int x, int width) => (int)((long)x * sound.Length / width);

    /// <summary>Draws a pixel column of the spectrogram.</summary>
    private static void DrawSpectrum(SKBitmap picture, int x, int height, float[] spectrum, float max)
    {
        const float lowestHz = 60;
        const float highestRatio = 333;                     // highest frequency (20 kHz) divided by the lowest
        const float decibelRange = 70;                      // difference between the darkest and the lightest colour

        float step = (float)Synth.SampleRate / 2 / spectrum.Length;
        for (int y = 0; y < height; y++)
        {
            float low = lowestHz * MathF.Pow(highestRatio, (float)(height - y - 1) / height);
            float top = lowestHz * MathF.Pow(highestRatio, (float)(height - y) / height);
            float power = 0;
            for (int i = (int)(low / step); i <= Math.Min(spectrum.Length - 1, (int)(top / step)); i++) power = Math.Max(power, spectrum[i]);

            bool isLine = new[] { 100f, 1000f, 10000f }.Any(hz => low <= hz && hz < top);
            float loudness = 1 + 10 * MathF.Log10(power / max + 1e-12f) / decibelRange;
            picture.SetPixel(x, y, GetColour(isLine ? PictureStyle.GridLine : PictureStyle.White, loudness));
        }
    }

    /// <summary>Draws a pixel column of the waveform.</summary>
    private static void DrawWave(SKBitmap picture, int x, int top, int height, StereoSound sound)
    {
        int from = GetFrame(sound, x, picture.Width);
        int to = Math.Min(sound.Length, Math.Max(from + 1, GetFrame(sound, x + 1, picture.Width)));
        float peak = 0;
        for (int i = from; i < to; i++) peak = Math.Max(peak, Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])));
        for (int y = 0; y < height; y++) picture.SetPixel(x, top + y, Math.Abs(y - height / 2f) <= peak * height / 2 ? PictureStyle.Orange : PictureStyle.Ink);
    }

    /// <summary>Returns the colour for a loudness, from 0 (the background colour) to 0.5 (orange) and 1 (dark blue).</summary>
    private static SKColor GetColour(SKColor paper, float loudness)
    {
        float warm = Math.Clamp(loudness * 2, 0, 1);
        float ink = Math.Clamp(loudness * 2 - 1, 0, 1);
        return new(
            Mix(paper.Red, PictureStyle.Orange.Red, PictureStyle.Ink.Red),
            Mix(paper.Green, PictureStyle.Orange.Green, PictureStyle.Ink.Green),
            Mix(paper.Blue, PictureStyle.Orange.Blue, PictureStyle.Ink.Blue));

        byte Mix(byte p, byte m, byte i) => (byte)(p + (m - p) * warm + (i - m) * ink);
    }
}
