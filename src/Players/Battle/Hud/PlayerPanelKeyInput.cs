using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Handles keyboard and gamepad input during a player's turn: choosing arrows, zooming out and using abilities.</summary>
internal sealed class PlayerPanelKeyInput(Archer archer, ArrowsBar arrows, ZoomBtn zoom, AbilityBar abilities)
{
    private static Input Keyboard => Stage.Current.Input;

    private int Device => AxisAimInput.GetDevice(archer);

    /// <summary>
    /// Whether the player has pressed Tab or the gamepad's back button, which open and close the arrow bar. Escape is reserved for the
    /// pause menu.
    /// </summary>
    private bool IsArrowsKeyPressed =>
        (Device != 1 && Keyboard.WentDown(KeyCode.Tab) && !Stage.Current.Platform.IsTextInputActive)
        || (IsPressed(KeyAction.Back) && !Keyboard.WentDown(KeyCode.Escape));

    /// <summary>Handles the keys and buttons pressed this frame. Called every frame while the panel accepts input.</summary>
    public void Poll()
    {
        if (IsArrowsKeyPressed) arrows.OnButtonClick();
        else if (IsPressed(KeyAction.Submit) && !PressTutorialButton()) arrows.OnSubmit();

        // The first arrow is at the edge of the screen, so left and right depend on the archer's side.
        bool isLeft = archer.Side == Side.Left;
        var towardsFirst = isLeft ? KeyAction.Left : KeyAction.Right;
        var towardsLast = isLeft ? KeyAction.Right : KeyAction.Left;
        if (IsPressed(KeyAction.Up) || IsPressed(towardsFirst)) arrows.MoveFrame(1);
        else if (IsPressed(KeyAction.Down) || IsPressed(towardsLast)) arrows.MoveFrame(-1);

        if (IsPressed(KeyAction.Extra)) zoom.OnClick();
        if (IsPressed(KeyAction.Ability)) abilities.PressFirst();
    }

    /// <summary>
    /// Presses the button that the tutorial points at, unless the player has moved the focus frame to an arrow. Returns whether a button
    /// was pressed.
    /// </summary>
    private bool PressTutorialButton() =>
        !arrows.HasFrame
        && EventSystem.Current.FirstSelected is { IsDestroyed: false, IsActive: true } next
        && EventSystem.Send<ISubmittable>(next, static button => button.OnSubmit());

    private bool IsPressed(KeyAction action) => GameInputManager.Device.GetButtonState(Device, action) == KeyState.Down;
}
