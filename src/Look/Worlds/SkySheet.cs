using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// One sheet of the sky: its tone, the middle and top of its opening, the half width there and at its foot, how far down it widens.
/// </summary>
public sealed record SkySheet(float Tone, float X, float Top, float Narrow, float Wide, float Drop)
{
    public float HalfAt(float y) => Lerp(Narrow, Wide, MathF.Sqrt(Math.Clamp((y - Top) / Drop, 0, 1)));

    public float TopAt(float x)
    {
        float side = Math.Clamp((MathF.Abs(x - X) - Narrow) / (Wide - Narrow), 0, 1);
        return Top + Drop * MathF.Pow(side, 2) + (900 - Top - Drop) * MathF.Pow(side, 9);
    }

    public static readonly SkySheet[] All =
    [
        new(1, 1130, 452, 120, 330, 230), new(2, 985, 392, 250, 540, 260), new(3.1f, 1010, 326, 360, 1200, 240),
        new(4.5f, 930, 258, 470, 1150, 210), new(5.8f, 1010, 188, 600, 1250, 200), new(6.8f, 940, 108, 760, 1250, 170),
    ];
}
