using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows the player the whole field before he aims. A pinch does the same.</summary>
public sealed class ZoomBtn : Script
{
    private readonly PlayerPanel panel;
    private readonly Button button;
    private readonly UITooltipSpot tip;

    /// <param name="panel">Its archer's.</param>
    /// <param name="make">Of the battle's world.</param>
    /// <param name="place">Where it stands.</param>
    public ZoomBtn(PlayerPanel panel, PaperControls make, RectTransform place)
    {
        this.panel = panel;
        button = make.Button(place, icon: Icon.Magnifier);
        (button.IsNavigable, button.IsSwitch) = (false, true);
        button.Rect.Stretch();
        button.Clicked += OnClick;
        button.Object.Add<ClickSound>();
        tip = button.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_zoom") });
    }

    public bool IsZoomed { get; private set; }

    /// <summary>He has looked round in this battle.</summary>
    public bool WasUsed { get; private set; }

    /// <summary>What can be pressed.</summary>
    public RectTransform Face => button.Rect;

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

    /// <summary>The player has touched the battle itself.</summary>
    public void OnEmptyClick()
    {
        if (IsZoomed) LeaveZoom();
    }

    public void LeaveZoom()
    {
        IsZoomed = false;
        panel.ShowArrows();
        var camera = RoundCamera.I.Behavior;
        if (camera.CurrentMode is OverviewCameraMode or PinchZoomCameraMode) camera.ShowAim(panel.Archer, zoomedOut: true);
    }

    /// <summary>His turn is over, and with it the look round.</summary>
    public void EndTurn() => IsZoomed = false;

    /// <summary>Points out what the button is good for.</summary>
    public void ShowTip() => UITooltipManager.I.ShowTooltip(tip.Id);

    public void HideTip() => tip.Close();

    public void SetAimingLock(bool aiming) => button.Interactable = !aiming;

    protected override void OnCreated()
    {
        var touch = GameInputManager.Touch;
        Listen(() => touch.PinchBegan += OnPinchBegan, () => touch.PinchBegan -= OnPinchBegan);
    }

    protected override void OnFrame() => button.Object.SetActive(panel.AreArrowsShown || IsZoomed);

    /// <summary>The camera follows the fingers by itself.</summary>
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
