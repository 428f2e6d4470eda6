using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// The string in the player's hand. From about full pull on it gives way less and less, so that the hand feels where the bow ends; while it is too slack for a
/// shot, its grip says so.
/// </summary>
public sealed class AimBar : Graphic
{
    /// <summary>Degrees that the grip turns in a second at full pull.</summary>
    private const float SpinRate = 500;

    /// <summary>From this part of a full pull on the string resists, and so much farther it can be dragged at most.</summary>
    private const float Resists = 0.85f, Give = 0.25f;

    private Vector2 start, hand;
    private float pull, turn;
    private Team team = Team.You;
    private bool isShown;

    public required PaperWorld World { get; init; }

    /// <param name="at">Pixels, y up.</param>
    public void ShowStart(Vector2 at, Team team)
    {
        (start, hand, this.team) = (ToOwn(at), ToOwn(at), team);
        (pull, isShown) = (0, true);
    }

    /// <param name="from">Where the finger was put down, in pixels.</param>
    /// <param name="to">Where it is.</param>
    /// <param name="pull">0 to 1.</param>
    public void Show(Vector2 from, Vector2 to, float pull)
    {
        (start, hand, this.pull) = (ToOwn(from), ToOwn(to), pull);
        var way = hand - start;
        float length = way.Length();
        if (length > 0) hand = start + way * (Resist(length / FullLength) * FullLength / length);
    }

    public void Hide() => (isShown, pull) = (false, 0);

    protected override void OnFrame() => turn -= SpinRate * pull * Time.Delta;

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (!isShown) return;
        using var paper = new Paper(canvas, World);
        DrawnString.Draw(paper, new(start.X, start.Y), new(hand.X, hand.Y), CalmLength, pull, MathUtils.IsAboveMinPower(pull), turn, team);
    }

    private float FullLength => DragAimInput.FullPull * Rect.Height;

    /// <summary>From the start to where the string is drawn far enough for a shot.</summary>
    private float CalmLength => MathF.Max(BattleConstants.MinPower * FullLength, DragAimInput.DeadZone * Stage.Screen.DotsPerInch * Rect.Height / Stage.Screen.Height);

    /// <summary>Parts of a full pull.</summary>
    private static float Resist(float dragged) =>
        dragged <= Resists ? dragged : Resists + Give * (1 - MathF.Exp((Resists - dragged) / Give));

    /// <summary>From pixels of the screen to the drawing, y down.</summary>
    private Vector2 ToOwn(Vector2 pixels)
    {
        var at = Canvas.ToLocal(Rect, pixels);
        return new(at.X - Rect.Rect.Left, Rect.Rect.Top - at.Y);
    }
}
