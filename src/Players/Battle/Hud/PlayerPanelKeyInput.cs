using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Keys and buttons of a player in his turn: they choose arrows and look round.</summary>
/// <param name="archer">His.</param>
/// <param name="arrows">What he chooses from.</param>
/// <param name="zoom">Shows him the field.</param>
/// <param name="abilities">What he has won.</param>
internal sealed class PlayerPanelKeyInput(Archer archer, ArrowsBar arrows, ZoomBtn zoom, AbilityBar abilities)
{
    private static Input Keyboard => Stage.Current.Input;

    private int Device => AxisAimInput.DeviceOf(archer);

    /// <summary>On a keyboard Escape belongs to the pause, so Tab does what the pad's back button does.</summary>
    private bool IsBackPressed => (Device != 1 && Keyboard.WentDown(KeyCode.Tab) && !Stage.Current.Platform.IsWriting) || (IsPressed(KeyAction.Back) && !Keyboard.WentDown(KeyCode.Escape));

    public void Poll()
    {
        if (IsBackPressed) arrows.OnButtonClick();
        else if (IsPressed(KeyAction.Submit) && !PressNextStep()) arrows.OnSubmit();

        // The cards lie in a row that begins at the edge of the screen.
        bool isLeft = archer.Side == Side.Left;
        if (IsPressed(KeyAction.Up) || IsPressed(isLeft ? KeyAction.Left : KeyAction.Right)) arrows.MoveFrame(1);
        else if (IsPressed(KeyAction.Down) || IsPressed(isLeft ? KeyAction.Right : KeyAction.Left)) arrows.MoveFrame(-1);

        if (IsPressed(KeyAction.Extra)) zoom.OnClick();
        if (IsPressed(KeyAction.Ability)) abilities.PressFirst();
    }

    /// <summary>Who is led to something needn't look for it.</summary>
    private bool PressNextStep() =>
        !arrows.HasFrame && EventSystem.Current.FirstSelected is { IsDestroyed: false, IsActive: true } next && EventSystem.Send<ISubmittable>(next, static button => button.OnSubmit());

    private bool IsPressed(KeyAction action) => GameInputManager.Device.GetButtonState(Device, action) == KeyState.Down;
}
