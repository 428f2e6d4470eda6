using System.Runtime.InteropServices;

namespace Kelthorn.Engine;

/// <summary>
/// Access to the operating system, for example to the clipboard and notifications. The desktop program uses a derived class. This base
/// class is for tests and tools without a window, and only records what the game requests.
/// </summary>
public class Platform
{
    private string? dataFolder, temporaryFolder;

    /// <summary>Folder for the game's files. If none is set, this is a temporary folder that is deleted together with the stage.</summary>
    public string DataFolder
    {
        get => dataFolder ??= temporaryFolder = Directory.CreateTempSubdirectory("kelthorn-").FullName;
        init => dataFolder = value;
    }

    public Preferences Preferences => field ??= new(DataFolder);

    /// <summary>Target frame rate, in frames per second.</summary>
    public int FrameRate { get; set; } = 60;

    public virtual string Clipboard { get; set; } = "";

    public virtual bool IsFullScreen { get; set; }

    /// <summary>Whether the game's window has the keyboard focus. The game continues either way.</summary>
    public virtual bool HasFocus { get; set; } = true;

    public virtual SystemNotifications Notifications { get; } = new();

    public virtual bool IsPointerVisible { get; set; } = true;

    /// <summary>Whether text input is switched on. The entered text arrives as <see cref="InputEvent.Text"/>.</summary>
    public bool IsTextInputActive { get; private set; }

    /// <summary>The last web or mail address that was opened, or null if there is none.</summary>
    public string? OpenedAddress { get; private set; }

    public bool IsQuitting { get; private set; }

    /// <summary>The fatal error that ends the program, or null if there is none.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>Two-letter country code from the system's settings, or "IV" if the country is unknown.</summary>
    public virtual string Region => "IV";

    /// <summary>Returns the label on a button of the player's gamepad, or null if it is unknown.</summary>
    public virtual string? GetPadButtonLabel(int button) => null;

    /// <summary>Whether two gamepads are connected, one for each player of a local duel.</summary>
    public virtual bool HasTwoPads => false;

    /// <summary>Operating system and CPU architecture. Contains nothing that would identify the player.</summary>
    public static string DeviceModel => $"{RuntimeInformation.OSDescription} {RuntimeInformation.OSArchitecture}";

    /// <summary>Switches on text input from the keyboard or an input method.</summary>
    /// <param name="field">
    /// Area of the text field, in pixels from the bottom left corner. Input methods show their suggestions next to it.
    /// </param>
    public void StartTextInput(Area field)
    {
        IsTextInputActive = true;
        OnTextInputChanged(field);
    }

    public void StopTextInput()
    {
        if (!IsTextInputActive) return;
        IsTextInputActive = false;
        OnTextInputChanged(null);
    }

    /// <summary>
    /// Opens a web or mail address in the system's default program. Other addresses are refused, because they could start any program.
    /// </summary>
    public void OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto"))
        {
            Log.Error($"Can't open \"{address}\", because it isn't a web or mail address.");
            return;
        }
        OpenedAddress = address;
        OnOpenAddress(uri);
    }

    /// <summary>The folder that <see cref="ChooseFolder"/> returns if there is no window. Tests can set it.</summary>
    public string? ChosenFolder { get; set; }

    /// <summary>Lets the player choose a folder in the system's own dialog. The returned task may complete on another thread.</summary>
    /// <param name="initialFolder">Folder in which the dialog opens, or an empty string for the system's default.</param>
    /// <returns>The folder, an empty string if the player cancels the dialog, or null if the system has no such dialog.</returns>
    public virtual Task<string?> ChooseFolder(string initialFolder) => Task.FromResult(ChosenFolder);

    /// <summary>Brings the game's window to the front.</summary>
    public virtual void BringToFront() => HasFocus = true;

    /// <summary>Sets how many screen refreshes each frame waits for. 0 switches vertical sync off.</summary>
    /// <returns>False if vertical sync isn't available, because the game is drawn without a graphics card.</returns>
    public virtual bool SetVerticalSync(int refreshCount) => false;

    /// <summary>Saves the game and exits, as if the player had closed the window.</summary>
    public void Quit() => IsQuitting = true;

    /// <summary>Exits without saving, and tells the player the reason. Only the first call counts.</summary>
    public void Fail(Exception reason) => Failure ??= reason;

    /// <summary>Deletes the temporary folder, if there is one.</summary>
    internal void Close()
    {
        if (temporaryFolder is not null) SafeFile.DeleteFolder(temporaryFolder);
    }

    /// <summary>Called with the area of the text field when text input starts, and with null when it ends.</summary>
    protected virtual void OnTextInputChanged(Area? field) { }

    protected virtual void OnOpenAddress(Uri address) { }
}
