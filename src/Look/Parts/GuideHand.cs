using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the paper hand that points, taps and drags in the tutorial. In battles, it lifts fallen archers.</summary>
public static class GuideHand
{
    /// <summary>Height of the pointing hand, from its fingertip to the end of its cuff, in canvas units.</summary>
    public const float Height = 130;

    /// <summary>Rotation of a hand that points up at its target, in degrees clockwise. This is the default.</summary>
    public const float FromBelow = -24;

    /// <summary>Rotation of a hand that points down, in degrees clockwise. Use this for targets near the bottom of the screen.</summary>
    public const float FromAbove = 212;

    /// <summary>
    /// Rotation of a hand that points to the right, in degrees clockwise. An alternative to <see cref="FromAbove"/> for targets near the
    /// bottom of the screen.
    /// </summary>
    public const float FromLeft = 98;

    /// <summary>
    /// Rotation of a hand that points to the top right, in degrees clockwise. Use this to avoid covering a label below the target.
    /// </summary>
    public const float FromBottomLeft = 42;

    /// <summary>
    /// Rotation of a hand that points to the top left, in degrees clockwise. Use this to avoid covering a label below the target.
    /// </summary>
    public const float FromBottomRight = -42;

    /// <summary>Apparent height of the hand above the page while it is pressing something, in canvas units.</summary>
    public const float PressedLift = 2;

    /// <summary>Apparent height of the hand above the page while it is only pointing, in canvas units.</summary>
    public const float RestLift = 10;

    /// <summary>Apparent height of the hand above the page while it is dragging something, in canvas units.</summary>
    public const float DraggingLift = 20;

    /// <summary>Width of the hand's dark outline, in canvas units.</summary>
    private const float OutlineWidth = 3.5f;

    /// <summary>Draws the hand.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="tip">Position of the fingertip or, if the hand is closed, of the object it is holding.</param>
    /// <param name="degrees">Rotation in degrees, clockwise. At 0 the hand points straight up.</param>
    /// <param name="lift">
    /// Apparent height above the page in canvas units, which determines the size of the shadow. Usually <see cref="PressedLift"/>,
    /// <see cref="RestLift"/> or <see cref="DraggingLift"/>.
    /// </param>
    /// <param name="isClosed">Whether the hand is closed around an object instead of pointing.</param>
    /// <param name="team">Team whose colour is used for the cuff. The default is <see cref="Team.You"/>.</param>
    public static void Draw(Paper p, SKPoint tip, float degrees = FromBelow, float lift = RestLift, bool isClosed = false, Team? team = null)
    {
        SKPath[] fingers = isClosed ? Fist() : Pointing();
        SKPath cuff = isClosed ? Box(-35, 62, 70, 31, 8) : Box(-23, 99, 72, 31, 8);
        SKMatrix place = SKMatrix.CreateRotationDegrees(degrees).PostConcat(SKMatrix.CreateTranslation(tip.X, tip.Y - (lift - PressedLift) * 0.5f));
        SKPath whole = Moved(Unite([cuff, .. fingers]), place);
        p.ShadowInColor(lift, p.World.Tone(8), whole);
        p.Outline(p.Ink, 2 * OutlineWidth, whole);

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
            p.Fill(i is 1 or 2 || (isClosed && i is > 0 and < 5) ? folded : paper, face);
        }
        p.Canvas.Restore();
    }

    /// <summary>
    /// Returns the outlines of a pointing hand's parts: palm, two folded fingers, index finger and thumb. The fingertip is at the origin.
    /// </summary>
    private static SKPath[] Pointing() =>
    [
        Poly(14, P(-10, 54), P(47, 54), P(50, 86), P(42, 108), P(-14, 108), P(-20, 84)),
        Box(30, 52, 21, 38, 10), Box(10, 46, 23, 42, 11), Box(-13, 0, 25, 88, 12.5f),
        Brush([P(-6, 94), P(-24, 78), P(-34, 58)], 27, 23, 19),
    ];

    /// <summary>Returns the outlines of a closed hand's parts: palm, four fingers and thumb. The held object is at the origin.</summary>
    private static SKPath[] Fist() =>
    [
        Poly(16, P(-34, -8), P(34, -8), P(37, 34), P(28, 70), P(-28, 70), P(-37, 34)),
        Box(17, -16, 21, 44, 10), Box(0, -22, 22, 50, 11), Box(-19, -24, 23, 52, 11.5f), Box(-38, -18, 23, 46, 11),
        Brush([P(-32, 42), P(-14, 30), P(14, 26)], 26, 23, 20),
    ];
}
