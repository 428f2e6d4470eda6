using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>The turn timer between the archers' panels. Shows whose turn it is and how much time is left.</summary>
public sealed class TimerBar : Script
{
    private const float Size = 2 * Hud.TimeDiscRadius;

    /// <summary>Number of seconds left when the timer starts to hop. It hops once per second.</summary>
    private const int HopSeconds = 5;

    private const float HopHeight = 7, HopTime = 0.25f;

    /// <summary>Sorting order above popups but below the transition screen.</summary>
    private const int OrderAbovePopups = OverlayPopupController.Order + 1;

    private readonly PaperControls make;
    private readonly Canvas layer;
    private readonly Label secondsLabel;
    private readonly Painting pointer;
    private Side side;
    private Team? team;
    private float timeFraction = 1;
    private int secondsLeft = -1;
    private bool isShown;

    /// <param name="make">Factory for the controls.</param>
    /// <param name="disc">Rectangle of the object that the timer is added to.</param>
    public TimerBar(PaperControls make, RectTransform disc)
    {
        this.make = make;
        disc.SizeDelta = new(Size);
        layer = disc.Object.Add(new Canvas { SortingOrder = OrderAbovePopups });

        make.Paint(disc, "Disc", () => team, DrawDisc, overhang: 30).Rect.Stretch();
        new SceneObject("Ring", disc).Add(new Sketch { Drawer = DrawRing }).Rect.Stretch();
        pointer = make.Paint(disc, "Pointer", () => side, DrawPointer);
        pointer.Rect.SizeDelta = new(40);
        pointer.Enabled = false;

        secondsLabel = make.Text(disc, "", 40, align: SKTextAlign.Center);
        secondsLabel.Rect.Stretch();

        static void DrawDisc(Paper p, Vector2 size, Team? team) =>
            Hud.TimeDisc(p, size.X / 2, size.Y / 2, team?.Color ?? p.World.Tone(3.4f));
    }

    /// <summary>Sets the archer whose turn it is. A pointer shows the archer's side until the countdown starts.</summary>
    public void SetShooter(Archer archer)
    {
        team = archer.Team;
        side = archer.Side;
        timeFraction = 1;
        pointer.Enabled = !isShown;
    }

    /// <summary>Shows the remaining time. Does nothing in battles without a time limit.</summary>
    public void Show()
    {
        if (!RoundController.I.UsesTurnTimer) return;
        isShown = true;
        pointer.Enabled = false;
    }

    /// <summary>Hides the remaining time.</summary>
    public void Hide()
    {
        if (!isShown) return;
        isShown = false;
        timeFraction = 0;
        secondsLeft = -1;
        secondsLabel.Text = "";
    }

    protected override void OnFrame()
    {
        if (!isShown) return;

        timeFraction = TurnController.I.TurnTimeLeft.Saturate();
        int left = (int)MathF.Ceiling(timeFraction * TurnTimer.TurnDuration);
        if (left == secondsLeft) return;

        secondsLeft = left;
        secondsLabel.Text = $"{left}";
        if (left is > 0 and <= HopSeconds) StartHop();
    }

    /// <summary>
    /// Keeps the remaining time in front of popups, because online battles continue behind them. While no time is shown, the timer stays
    /// behind popups, because its pointer looks like a back button.
    /// </summary>
    protected override void OnLateFrame() => layer.HasOwnSorting = isShown && UIBlurBack.Exists && UIBlurBack.I.IsShown;

    private void StartHop()
    {
        var disc = Object.Rect;
        this.Tween(0, MathF.PI, HopTime, t => disc.AnchoredPosition = new(0, HopHeight * MathF.Sin(t)), Ease.Linear);
    }

    private void DrawRing(SKCanvas canvas, Vector2 size)
    {
        if (team is null || timeFraction <= 0) return;
        using var paper = new Paper(canvas, make.World);
        Hud.TimeRing(paper, size.X / 2, size.Y / 2, timeFraction, team);
    }

    private static void DrawPointer(Paper p, Vector2 size, Side side) =>
        Icons.DrawFlat(p, side == Side.Left ? Icon.Back : Icon.Next, new(size.X / 2, size.Y / 2), size.X * 0.4f, p.Ink);
}
