using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the training dummy's sackcloth, with seams and a target on the chest.</summary>
internal static class Sackcloth
{
    /// <summary>Width of the body's dark edge that stays visible around the cloth, as a fraction of the head height.</summary>
    private const float EdgeWidth = 0.045f;

    private static readonly SKColor clothColor = Style.Rgb(0xE0B56E), seamColor = Style.Rgb(0xC08F48), targetColor = Style.Rgb(0xA8432F);

    public static void DrawTrunk(Paper p, Body body)
    {
        p.Fill(clothColor, body.Trunk(EdgeWidth));
        SKPoint middle = body.At(Mid(body.Waist, body.Chest));
        foreach (var (color, size) in new[] { (targetColor, 0.17f), (clothColor, 0.12f), (targetColor, 0.06f) })
            p.Fill(color, Disc(middle, size * body.HeadHeight));
    }

    /// <summary>Draws the cloth on an arm. Pass either <see cref="Body.BowArm"/> or <see cref="Body.StringArm"/>.</summary>
    public static void DrawArm(Paper p, Func<float, SKPath> arm) => p.Fill(clothColor, arm(EdgeWidth));

    /// <summary>
    /// Draws the cloth on the head, with a seam down the back. <paramref name="face"/> is 1 if the archer faces right, -1 if left.
    /// </summary>
    public static void DrawHead(Paper p, SKPoint at, float head, int face, float tip, bool covered)
    {
        float r = head * (0.5f - EdgeWidth), forward = head * face;
        p.Fill(clothColor, covered ? Disc(at, r) : Drop(at, r, tip));
        for (int i = 0; i < 4; i++)
        {
            SKPoint stitch = at + P((-0.3f + i * 0.03f) * forward, (-0.26f + i * 0.16f) * head);
            p.Line(stitch - P(forward * 0.06f, 0), stitch + P(forward * 0.06f, head * 0.02f), head * 0.03f, seamColor);
        }
    }
}
