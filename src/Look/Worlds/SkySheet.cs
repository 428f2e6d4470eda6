using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A sheet of paper that forms part of the sky, with an opening that widens towards the bottom. Lengths are in canvas units.
/// </summary>
/// <param name="Tone">Tone of the paper, from 0 to 8.</param>
/// <param name="X">x coordinate of the opening's centre.</param>
/// <param name="Top">y coordinate of the opening's upper end.</param>
/// <param name="TopHalfWidth">Half the width of the opening at its upper end.</param>
/// <param name="HalfWidth">Half the width of the opening at its lower end.</param>
/// <param name="Drop">Vertical distance over which the opening widens.</param>
public sealed record SkySheet(float Tone, float X, float Top, float TopHalfWidth, float HalfWidth, float Drop)
{
    public float GetHalfWidth(float y) => Lerp(TopHalfWidth, HalfWidth, MathF.Sqrt(Math.Clamp((y - Top) / Drop, 0, 1)));

    /// <summary>Returns the y coordinate of the opening's upper edge at an x coordinate.</summary>
    public float GetEdgeY(float x)
    {
        float side = Math.Clamp((MathF.Abs(x - X) - TopHalfWidth) / (HalfWidth - TopHalfWidth), 0, 1);
        return Top + Drop * MathF.Pow(side, 2) + (900 - Top - Drop) * MathF.Pow(side, 9);
    }

    /// <summary>Sky sheets used by most worlds, from the innermost to the outermost.</summary>
    public static readonly SkySheet[] Default =
    [
        new(1, 1130, 452, 120, 330, 230), new(2, 985, 392, 250, 540, 260), new(3.1f, 1010, 326, 360, 1200, 240),
        new(4.5f, 930, 258, 470, 1150, 210), new(5.8f, 1010, 188, 600, 1250, 200), new(6.8f, 940, 108, 760, 1250, 170),
    ];
}
