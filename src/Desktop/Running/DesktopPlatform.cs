using System.Globalization;
using Kelthorn.Engine;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

internal sealed class DesktopPlatform : Platform
{
    /// <summary>The game's window. Set after creation, because opening the window requires <see cref="Platform.Preferences"/>.</summary>
    public Window Window { get; set; } = null!;

    public override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value).OrLog();
    }

    public override string Region => RegionInfo.CurrentRegion.TwoLetterISORegionName;

    public override bool IsFullScreen { get => Window.IsFullScreen; set => Window.IsFullScreen = value; }

    public override bool HasFocus => Window.HasFocus;

    /// <summary>Whether the window still has to be brought to the front. The host keeps trying every frame until it succeeds.</summary>
    public bool IsFocusPending { get; set; }

    public override SystemNotifications Notifications { get; } = new SdlNotifications();

    public override bool IsPointerVisible
    {
        get => SDL_CursorVisible();
        set => (value ? SDL_ShowCursor() : SDL_HideCursor()).OrLog();
    }

    public override Task<string?> ChooseFolder(string initialFolder) => Window.ChooseFolder(initialFolder);

    public override void BringToFront() => IsFocusPending = true;

    public override unsafe string? GetPadButtonLabel(int button)
    {
        var pad = SDL_GetGamepadFromID(Window.Pads[Stage.Current.Input.ActivePad]);
        return SDL_GetGamepadButtonLabel(pad, (SDL_GamepadButton)button) switch
        {
            SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_A => "A",
            SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_B => "B",
            SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_X => "X",
            SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_Y => "Y",
            SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_CROSS => "×",
            SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_CIRCLE => "○",
            SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_SQUARE => "□",
            SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_TRIANGLE => "△",
            _ => null,
        };
    }

    public override bool HasTwoPads => !Window.Pads.Contains(default);

    public override bool SetVerticalSync(int refreshCount) => Window.SetVerticalSync(refreshCount);

    protected override void OnTextInputChanged(Area? field)
    {
        if (field is { } area) Window.StartTextInput(area);
        else Window.StopTextInput();
    }

    protected override void OnOpenAddress(Uri address) => SDL_OpenURL(address.AbsoluteUri).OrLog();
}
