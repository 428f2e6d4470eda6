using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Sends Escape and the gamepad's back button to the topmost <see cref="UIOnHardBack"/>. During a battle, the gamepad's pause button works
/// as well.
/// </summary>
[StepOrder(-1001)]                                          // before text fields, which also react to Escape
public sealed class UIHardBackManager : SingleBehaviour<UIHardBackManager>
{
    /// <summary>Time after a press during which further presses are ignored, in seconds.</summary>
    private const double PressInterval = 0.5;

    private readonly List<UIOnHardBack> handlers = [];
    private GamepadDevice? device;
    private double lastBackTime = double.MinValue;

    /// <summary>Whether Escape and the back button are ignored. Reset to false when the scene changes.</summary>
    public bool IsBlocked { get; set; }

    /// <summary>The handler that currently responds to Escape and the back button, or null if there is none.</summary>
    public UIOnHardBack? Top => handlers.MaxBy(static handler => handler.Transform, Canvas.DrawingOrder);

    public void Register(UIOnHardBack handler) => handlers.Add(handler);

    public void Unregister(UIOnHardBack handler) => handlers.Remove(handler);

    protected override void Construct()
    {
        var scenes = Stage.Scenes;
        Listen(() => scenes.ActiveChanged += Unblock, () => scenes.ActiveChanged -= Unblock);
    }

    protected override void CleanUp() { }

    protected override void OnFrame()
    {
        if (Stage.Input.Events.Count == 0 || !IsBackPressed() || IsUsedByTextField) return;
        if (IsBlocked) return;
        if (Time.InputNow < lastBackTime + PressInterval || Top is not { } top) return;
        if (UITransitionEffect.Exists && UITransitionEffect.I.BlocksInputTo(top.Object)) return;
        if (top.IsForPause && !IsPressed(KeyAction.Pause)) return;

        lastBackTime = Time.InputNow;
        top.Press();
    }

    /// <summary>Whether the selected text field uses this press of Escape to discard its changes.</summary>
    private bool IsUsedByTextField => Stage.Input.WentDown(KeyCode.Escape) && EventSystem.Current.Selected?.Get<TextField>() is { IsChanged: true };

    /// <summary>Returns whether the player has just pressed the back button, or the pause button during a battle.</summary>
    private bool IsBackPressed()
    {
        device ??= new(GamepadType.Android, DeviceInput.Any);
        device.Tick();
        return IsPressed(KeyAction.Back) || (IsPressed(KeyAction.Pause) && handlers.Exists(static handler => handler.IsForPause));
    }

    private bool IsPressed(KeyAction action) => device!.GetButtonState(action) == KeyState.Down;

    private void Unblock(Scene _) => IsBlocked = false;
}
