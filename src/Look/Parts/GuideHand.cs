using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>The paper hand of the lessons: it points, taps as buttons do, and closes when it pulls. In a battle it lifts who has fallen.</summary>
public static class GuideHand
{
    public const float High = 130;

    /// <summary>
    /// How it comes to its target: from below as a rule, from above or from a side to what lies at the lower edge, and past its name to the corner of what has one
    /// below it.
    /// </summary>
    public const float FromBelow = -24, FromAbove = 212, FromLeft = 98, FromLowerLeft = 42, FromLowerRight = -42;

    /// <summary>How high it lies, which is how much shadow it has.</summary>
    public const float Pressed = 2, Rest = 10, Carrying = 20;

    private const float Edge = 3.5f;

    /// <param name="p">What it is drawn on.</param>
    /// <param name="tip">Its fingertip, or what it holds.</param>
    /// <param name="turn">Degrees, clockwise; 0 points straight up.</param>
    /// <param name="lift">How high it lies above what is below: one of the three above, or between them.</param>
    /// <param name="closed">It holds something.</param>
    /// <param name="team">Whose it is; yours if nobody's.</param>
    public static void Draw(Paper p, SKPoint tip, float turn = FromBelow, float lift = Rest, bool closed = false, Team? team = null)
    {
        SKPath[] fingers = closed ? Fist() : Pointing();
        SKPath cuff = closed ? Box(-35, 62, 70, 31, 8) : Box(-23, 99, 72, 31, 8);
        SKMatrix place = SKMatrix.CreateRotationDegrees(turn).PostConcat(SKMatrix.CreateTranslation(tip.X, tip.Y - (lift - Pressed) * 0.5f));
        SKPath whole = Moved(Unite([cuff, .. fingers]), place);
        p.Shade(lift, p.World.Tone(8), whole);
        p.Outline(p.Ink, 2 * Edge, whole);

        SKColor paper = p.World.Tone(0), folded = Style.Mix(paper, p.Ink, 0.1f), cut = Style.Mix(paper, p.Ink, 0.36f);
        p.Canvas.Save();
        p.Canvas.ClipPath(whole, antialias: true);
        team ??= Team.You;
        p.Fill(team.Color, Moved(cuff, place));
        p.Fill(team.Dark, Moved(Box(cuff.Bounds.MidX, cuff.Bounds.Top, cuff.Bounds.Width / 2, cuff.Bounds.Height), place));
        for (int i = 0; i < fingers.Length; i++)
        {
            SKPath face = Moved(fingers[i], place);
            p.Outline(cut, 6, face);
            p.Fill(i is 1 or 2 || (closed && i is > 0 and < 5) ? folded : paper, face);
        }
        p.Canvas.Restore();
    }

    /// <summary>Palm, two folded fingers, the one that points, the thumb; its tip is at 0, 0.</summary>
    private static SKPath[] Pointing() =>
    [
        Poly(14, P(-10, 54), P(47, 54), P(50, 86), P(42, 108), P(-14, 108), P(-20, 84)),
        Box(30, 52, 21, 38, 10), Box(10, 46, 23, 42, 11), Box(-13, 0, 25, 88, 12.5f),
        Brush([P(-6, 94), P(-24, 78), P(-34, 58)], 27, 23, 19),
    ];

    /// <summary>Four knuckles and the thumb across them; what it holds is at 0, 0.</summary>
    private static SKPath[] Fist() =>
    [
        Poly(16, P(-34, -8), P(34, -8), P(37, 34), P(28, 70), P(-28, 70), P(-37, 34)),
        Box(17, -16, 21, 44, 10), Box(0, -22, 22, 50, 11), Box(-19, -24, 23, 52, 11.5f), Box(-38, -18, 23, 46, 11),
        Brush([P(-32, 42), P(-14, 30), P(14, 26)], 26, 23, 20),
    ];
}
