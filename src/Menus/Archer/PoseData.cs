using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Menus;

/// <summary>Where the archer and his flag stand on a page, on a drawing of 1920 x 1080, and how large they are.</summary>
/// <param name="Feet">The ground below the archer.</param>
/// <param name="Head">Height of his head; 0 if he isn't there.</param>
/// <param name="Flag">The foot of its pole.</param>
/// <param name="FlagUnit">Length of a unit of the world, by which the flag is drawn; 0 if there is none.</param>
/// <param name="Stance">A kind in the book of moves.</param>
/// <param name="Aside">How far the blurred camp has moved to the left, to bring its lamp behind what the page is about.</param>
public readonly record struct PoseData(string Name, SKPoint Feet, float Head, SKPoint Flag, float FlagUnit, string Stance, float Aside = 0)
{
    public PoseData Towards(PoseData to, float way) => to with
    {
        Feet = Shape.Mix(Feet, to.Feet, way),
        Head = float.Lerp(Head, to.Head, way),
        Flag = Shape.Mix(Flag, to.Flag, way),
        FlagUnit = float.Lerp(FlagUnit, to.FlagUnit, way),
    };
}
