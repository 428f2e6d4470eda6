using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Gives Escape, and the game pad's button for back, to the <see cref="UIOnHardBack"/> that the player sees on top, whatever has come or changed behind it. Where there
/// is something to pause, the pad's button for that does the same.
/// </summary>
[StepOrder(-1001)]                                      // before a text field gives up the keyboard because of the same key
public sealed class UIHardBackManager : SingleBehaviour<UIHardBackManager>
{
    /// <summary>Real seconds after a press that was answered in which further ones count as the same.</summary>
    private const double Pause = 0.5;

    private readonly List<UIOnHardBack> handlers = [];
    private GamepadDevice? device;
    private double lastBackTime = double.MinValue;

    /// <summary>Who leads the player through something has the key do nothing meanwhile; a new scene begins without it.</summary>
    public bool IsBlocked { get; set; }

    /// <summary>Who answers the key just now.</summary>
    public UIOnHardBack? Top => handlers.MaxBy(static handler => handler.Transform, Canvas.DrawingOrder);

    public void Register(UIOnHardBack handler) => handlers.Add(handler);

    public void Unregister(UIOnHardBack handler) => handlers.Remove(handler);

    protected override void Construct()
    {
        var scenes = Stage.Scenes;
        Listen(() => scenes.ActiveChanged += Release, () => scenes.ActiveChanged -= Release);
    }

    protected override void CleanUp() { }

    protected override void OnFrame()
    {
        if (Stage.Input.Events.Count == 0 || !WentBack() || IsForText) return;
        if (IsBlocked || (UITransitionEffect.Exists && UITransitionEffect.I is { IsPlaying: true, IsWaiting: false })) return;
        if (Time.UnscaledNow < lastBackTime + Pause || Top is not { } top) return;
        if (top.IsForPause && !IsPressed(KeyAction.Pause)) return;
        lastBackTime = Time.UnscaledNow;
        top.Press();
    }

    /// <summary>Escape takes back what was typed; the next one leaves.</summary>
    private bool IsForText => Stage.Input.WentDown(KeyCode.Escape) && EventSystem.Current.Selected?.Get<TextField>() is { IsChanged: true };

    private bool WentBack()
    {
        device ??= new(GamepadType.Android, DeviceInput.Any);
        device.Tick();
        return IsPressed(KeyAction.Back) || (IsPressed(KeyAction.Pause) && handlers.Exists(static handler => handler.IsForPause));
    }

    private bool IsPressed(KeyAction action) => device!.GetButtonState(action) == KeyState.Down;

    private void Release(Scene _) => IsBlocked = false;
}
