using System.Text;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Reads and writes 16-bit stereo WAV files at 48 kHz.</summary>
internal static class WavFile
{
    public static void Write(string file, StereoSound sound)
    {
        using var writer = new BinaryWriter(File.Create(file));
        int bytes = sound.Length * 4;

        writer.Write("RIFF"u8);
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);                                   // size of this chunk, in bytes
        writer.Write((short)1);                             // uncompressed
        writer.Write((short)2);                             // channels
        writer.Write(Synth.SampleRate);
        writer.Write(Synth.SampleRate * 4);                 // bytes per second
        writer.Write((short)4);                             // bytes per audio frame
        writer.Write((short)16);                            // bits per sample
        writer.Write("data"u8);
        writer.Write(bytes);

        var dither = new Random(1);                         // random noise, which hides distortion in quiet endings
        for (int i = 0; i < sound.Length; i++)
        {
            writer.Write(ToSample(sound.Left[i]));
            writer.Write(ToSample(sound.Right[i]));
        }

        short ToSample(float x) =>
            (short)Math.Clamp(MathF.Round(x * short.MaxValue + dither.NextSingle() - dither.NextSingle()), short.MinValue, short.MaxValue);
    }

    /// <summary>Reads a 16-bit stereo WAV file at 48 kHz. The file's format isn't checked.</summary>
    public static StereoSound Read(string file)
    {
        var bytes = File.ReadAllBytes(file);
        int position = 12;                                  // position of the first chunk
        while (Encoding.ASCII.GetString(bytes, position, 4) != "data") position += 8 + BitConverter.ToInt32(bytes, position + 4);
        position += 8;

        var sound = new StereoSound((bytes.Length - position) / 4);
        for (int i = 0; i < sound.Length; i++)
        {
            sound.Left[i] = BitConverter.ToInt16(bytes, position + 4 * i) / 32768f;
            sound.Right[i] = BitConverter.ToInt16(bytes, position + 4 * i + 2) / 32768f;
        }
        return sound;
    }
}
