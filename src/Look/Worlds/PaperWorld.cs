using System.Collections.Concurrent;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// Visual theme of a world: its scenery, the position of the lamp that lights it, and nine colour tones from 0 (lightest) to 8 (darkest).
/// </summary>
public sealed record PaperWorld(string Name, Scenery Scenery, SKPoint Lamp, params uint[] Tones)
{
    private static readonly SKPoint defaultLamp = new(1150, 600);
    private static readonly ConcurrentDictionary<PaperWorld, PaperWorld> duskWorlds = [], nightWorlds = [];

    public static readonly PaperWorld
        Castle = new(
            nameof(Castle), new Castle(), defaultLamp,
            0xFFF4D6, 0xFFE2AB, 0xFFC688, 0xF59E74, 0xD27475, 0x995A80, 0x5F4A84, 0x34336A, 0x15173C),
        Ice = new(
            nameof(Ice), new Ice(), defaultLamp,
            0xFFFBEA, 0xFFEBD2, 0xF4DDE0, 0xCFDDF0, 0x9CC9EA, 0x63A6DA, 0x3478B8, 0x1F4D8C, 0x11234F),
        Swamp = new(
            nameof(Swamp), new Swamp(), defaultLamp,
            0xF6F8D2, 0xD3E6A4, 0x95C795, 0x5DA489, 0x387F79, 0x225E64, 0x15414D, 0x0B2A38, 0x05131D),
        Volcano = new(
            nameof(Volcano), new Volcano(), defaultLamp,
            0xFFF2DE, 0xFFD7C4, 0xF8AAA2, 0xE97A7C, 0xC85263, 0x943152, 0x682347, 0x431A39, 0x1E0B1C),
        Jungle = new(
            nameof(Jungle), new Jungle(), defaultLamp,
            0xFFFCE0, 0xFAEFA6, 0xEADF7C, 0xB9D066, 0x74B45A, 0x3A8F57, 0x1E6A4E, 0x11473E, 0x06231F),
        Training = new(
            nameof(Training), new Training(), defaultLamp,
            0xFFFCF5, 0xF6EDDC, 0xF0E2C8, 0xE1C8A2, 0xC9A478, 0xA5805C, 0x795A45, 0x4B3830, 0x211816),
        Camp = new(
            nameof(Camp), new Camp(), new(1030, 500),
            0xFFF4E6, 0xFFE1D2, 0xF9C2C2, 0xE698AE, 0xBC709F, 0x855093, 0x573279, 0x341E56, 0x160B2A);

    /// <summary>The worlds where duels take place.</summary>
    public static readonly IReadOnlyList<PaperWorld> Arenas = [Castle, Ice, Swamp, Volcano, Jungle, Training];

    /// <summary>The darkest tone, used mainly for archers, arrows, obstacles and text.</summary>
    public SKColor Ink => Tone(8);

    /// <summary>Returns the colour of a tone, from 0 (lightest) to 8 (darkest). Fractions blend the two nearest tones.</summary>
    public SKColor Tone(float t)
    {
        int i = Math.Clamp((int)t, 0, Tones.Length - 2);
        return Style.Mix(Style.Rgb(Tones[i]), Style.Rgb(Tones[i + 1]), Math.Clamp(t - i, 0, 1));
    }

    /// <summary>Returns the direction from a position on screen towards the lamp, as a unit vector.</summary>
    public SKPoint Light(SKPoint from)
    {
        SKPoint d = Lamp - from;
        return Shape.Mul(d, 1 / MathF.Max(1, d.Length));
    }

    /// <summary>
    /// Returns an evening version of this world, in darker tones. Always returns the same instance, because images are cached by world.
    /// </summary>
    public PaperWorld Dusk() => duskWorlds.GetOrAdd(this, static day => day.Dim(3.4f, 0.5f));

    /// <summary>
    /// Returns a version of this world with its lamp switched off, in very dark tones. Always returns the same instance, because images are
    /// cached by world.
    /// </summary>
    public PaperWorld Night() => nightWorlds.GetOrAdd(this, static day => day.Dim(5.9f, 0.26f));

    /// <summary>
    /// Returns a copy of this world in darker tones. The lightest one is the current tone <paramref name="from"/>, and the others follow at
    /// intervals of <paramref name="step"/>.
    /// </summary>
    private PaperWorld Dim(float from, float step) => this with { Tones = [.. Enumerable.Range(0, 9).Select(i => (uint)Tone(from + i * step))] };
}
