using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// On-screen bowstring, shown while the player drags to aim. It becomes harder to stretch near full draw, and its grip shows whether the
/// pull is strong enough for a shot.
/// </summary>
public sealed class AimBar : Graphic
{
    /// <summary>Rotation speed of the grip at full draw, in degrees per second.</summary>
    private const float SpinRate = 500;

    /// <summary>Speed of the stripes along the string at full draw, in canvas units per second.</summary>
    private const float StripeSpeed = 110;

    /// <summary>Pull at which the string starts to resist, as a fraction of full draw.</summary>
    private const float ResistanceStart = 0.85f;

    /// <summary>Maximum distance that the string stretches beyond <see cref="ResistanceStart"/>, as a fraction of full draw.</summary>
    private const float MaxStretch = 0.25f;

    /// <summary>Fixed end of the string, in canvas units from the top left corner of this graphic; y points down.</summary>
    private Vector2 start;

    /// <summary>End of the string that the player holds, in canvas units from the top left corner of this graphic; y points down.</summary>
    private Vector2 hand;

    private float pull, gripAngle, stripeOffset;

    /// <summary>
    /// 1 if the stripes move towards the grip, -1 if they move away from it. They always move in the direction of the shot.
    /// </summary>
    private float stripeDirection;

    /// <summary>1 if the archer faces right, -1 if they face left.</summary>
    private float facing;

    private Team team = Team.You;
    private bool isShown;

    public required PaperWorld World { get; init; }

    /// <summary>Shows the string at the start of a drag.</summary>
    /// <param name="at">Start of the drag, in screen pixels; y points up.</param>
    /// <param name="team">Team whose colour the string takes once the pull is strong enough for a shot.</param>
    /// <param name="facing">1 if the archer faces right, -1 if they face left.</param>
    public void ShowStart(Vector2 at, Team team, float facing)
    {
        start = hand = ToDrawing(at);
        this.team = team;
        this.facing = facing;
        stripeDirection = facing;                           // applies if the player drags straight up or down
        pull = 0;
        isShown = true;
    }

    /// <summary>Updates the string while the player drags.</summary>
    /// <param name="from">Start of the drag, in screen pixels; y points up.</param>
    /// <param name="to">Current position of the drag, in screen pixels; y points up.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    public void Show(Vector2 from, Vector2 to, float pull)
    {
        start = ToDrawing(from);
        hand = ToDrawing(to);
        this.pull = pull;

        var delta = hand - start;
        if (delta.X != 0) stripeDirection = MathF.Sign(delta.X) * facing;
        float length = delta.Length();
        if (length > 0) hand = start + delta * (ApplyResistance(length / FullLength) * FullLength / length);
    }

    public void Hide()
    {
        isShown = false;
        pull = 0;
    }

    protected override void OnFrame()
    {
        gripAngle -= SpinRate * pull * Time.Delta;
        stripeOffset += StripeSpeed * pull * stripeDirection * Time.Delta;
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (!isShown) return;
        using var paper = new Paper(canvas, World);
        DrawnString.Draw(
            paper, new(start.X, start.Y), new(hand.X, hand.Y), MinShotLength, pull, MathUtils.IsAboveMinPower(pull), gripAngle, stripeOffset,
            team);
    }

    /// <summary>Drag length that fully draws the bow, in canvas units.</summary>
    private float FullLength => DragAimInput.FullPull * Rect.Height;

    /// <summary>Minimum drag length for a shot, in canvas units.</summary>
    private float MinShotLength => MathF.Max(
        BattleConstants.MinPower * FullLength, DragAimInput.DeadZone * Stage.Screen.DotsPerInch * Rect.Height / Stage.Screen.Height);

    /// <summary>Converts drag length to string length, adding resistance near full draw. Both are fractions of full draw.</summary>
    private static float ApplyResistance(float dragLength) =>
        dragLength <= ResistanceStart ? dragLength : ResistanceStart + MaxStretch * (1 - MathF.Exp((ResistanceStart - dragLength) / MaxStretch));

    /// <summary>Converts a screen position to canvas units from the top left corner of this graphic; y points down.</summary>
    private Vector2 ToDrawing(Vector2 pixels)
    {
        var at = Canvas.ToLocal(Rect, pixels);
        return new(at.X - Rect.Rect.Left, Rect.Rect.Top - at.Y);
    }
}
