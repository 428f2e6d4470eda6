using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Button that zooms out to show the whole play area before the player aims. Pinching has the same effect.</summary>
public sealed class ZoomBtn : Script
{
    private readonly PlayerPanel panel;
    private readonly Button button;
    private readonly UITooltipSpot tip;

    /// <param name="panel">The archer's panel.</param>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="place">Area of the button.</param>
    public ZoomBtn(PlayerPanel panel, PaperControls make, RectTransform place)
    {
        this.panel = panel;
        button = make.Button(place, icon: Icon.Magnifier);
        button.IsNavigable = false;
        button.IgnoresSecondClick = true;
        button.Rect.Stretch();
        button.Clicked += OnClick;
        button.Object.Add<ClickSound>();
        tip = button.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_zoom") });
    }

    /// <summary>Whether the player is currently zoomed out to see the whole play area.</summary>
    public bool IsZoomed { get; private set; }

    /// <summary>Whether the player has already zoomed out in this battle.</summary>
    public bool WasUsed { get; private set; }

    /// <summary>Rectangle of the visible button, for tooltips and the tutorial to point at.</summary>
    public RectTransform ButtonRect => button.Rect;

    /// <summary>Called when the button or its key is pressed. Zooms out to show the whole play area, or back in to the archer.</summary>
    public void OnClick()
    {
        if (IsZoomed)
        {
            LeaveZoom();
            return;
        }
        if (!panel.AreArrowsShown) return;
        RoundCamera.I.Behavior.ShowOverview(panel.Archer, null);
        EnterZoom();
        AnalyticsAggregator.LogMagnifierUsed(LevelController.I.World);
    }

    /// <summary>Called when the player clicks outside the HUD controls. Zooms back in to the archer.</summary>
    public void OnEmptyClick()
    {
        if (IsZoomed) LeaveZoom();
    }

    /// <summary>Shows the arrow bar again and zooms back in to the archer, unless the camera has already left the overview.</summary>
    public void LeaveZoom()
    {
        IsZoomed = false;
        panel.ShowArrows();

        var camera = RoundCamera.I.Behavior;
        if (camera.CurrentMode is OverviewCameraMode or PinchZoomCameraMode)
            camera.ShowAim(panel.Archer, zoomedOut: true);
    }

    /// <summary>Resets <see cref="IsZoomed"/> without moving the camera. Called at the end of the archer's turn.</summary>
    public void EndTurn() => IsZoomed = false;

    /// <summary>Shows a tooltip that explains the button.</summary>
    public void ShowTip() => UITooltipManager.I.ShowTooltip(tip.Id);

    public void HideTip() => tip.Close();

    public void SetAimingLock(bool aiming) => button.Interactable = !aiming;

    protected override void OnCreated()
    {
        var touch = GameInputManager.Touch;
        Listen(() => touch.PinchBegan += OnPinchBegan, () => touch.PinchBegan -= OnPinchBegan);
    }

    protected override void OnFrame() => button.Object.SetActive(panel.AreArrowsShown || IsZoomed);

    /// <summary>
    /// Called when the player starts to pinch. The camera handles the gesture itself, so only the controls need to change.
    /// </summary>
    private void OnPinchBegan(float distance)
    {
        if (!IsZoomed && panel.AreArrowsShown) EnterZoom();
    }

    private void EnterZoom()
    {
        panel.HideForZoom();
        IsZoomed = WasUsed = true;
    }
}
