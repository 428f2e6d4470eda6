using System.Runtime.InteropServices;

namespace Kelthorn.Engine;

/// <summary>
/// Access to operating system features, such as the clipboard and notifications. This base class only records the game's requests, for
/// tests and tools without a window. The desktop program uses a derived class.
/// </summary>
public class Platform
{
    private string? dataFolder, temporaryFolder;

    /// <summary>Folder for the game's files. Defaults to a temporary folder, which is deleted when the stage is disposed.</summary>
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

    /// <summary>Whether the game's window has keyboard focus. The game keeps running without it.</summary>
    public virtual bool HasFocus { get; set; } = true;

    public virtual SystemNotifications Notifications { get; } = new();

    public virtual bool IsPointerVisible { get; set; } = true;

    /// <summary>Whether the game is accepting text input. Entered text arrives as <see cref="InputEvent.Text"/>.</summary>
    public bool IsTextInputActive { get; private set; }

    /// <summary>The most recently opened web or email address, or null if none has been opened.</summary>
    public string? OpenedAddress { get; private set; }

    public bool IsQuitting { get; private set; }

    /// <summary>The fatal error that makes the program exit, or null if there is none.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>Two-letter country code from the system settings, or "IV" if the country is unknown.</summary>
    public virtual string Region => "IV";

    /// <summary>Returns the label printed on a button of the active gamepad, such as "A", or null if the label is unknown.</summary>
    public virtual string? GetPadButtonLabel(int button) => null;

    /// <summary>Whether two gamepads are connected, one for each player of a local duel.</summary>
    public virtual bool HasTwoPads => false;

    /// <summary>Operating system and CPU architecture. Contains nothing that identifies the player.</summary>
    public static string DeviceModel => $"{RuntimeInformation.OSDescription} {RuntimeInformation.OSArchitecture}";

    /// <summary>Starts accepting text from the keyboard or an input method.</summary>
    /// <param name="field">
    /// Bounds of the text field, in pixels from the bottom left corner. Input methods show their suggestions next to it.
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
    /// Opens a web or email address in the system's default program. Other addresses are rejected, because they could start any program.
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

    /// <summary>Folder returned by <see cref="ChooseFolder"/> when there is no window. Tests can set it.</summary>
    public string? ChosenFolder { get; set; }

    /// <summary>Shows the system's folder selection dialog. The returned task may complete on another thread.</summary>
    /// <param name="initialFolder">Folder shown when the dialog opens, or an empty string for the system's default.</param>
    /// <returns>The selected folder, an empty string if the player cancels the dialog, or null if the system has no such dialog.</returns>
    public virtual Task<string?> ChooseFolder(string initialFolder) => Task.FromResult(ChosenFolder);

    /// <summary>Brings the game's window to the front.</summary>
    public virtual void BringToFront() => HasFocus = true;

    /// <summary>Sets the number of screen refreshes per frame. 0 disables vertical sync.</summary>
    /// <returns>False if vertical sync isn't available, because the game is rendered without a graphics card.</returns>
    public virtual bool SetVerticalSync(int refreshCount) => false;

    /// <summary>Saves the game and exits, as if the player had closed the window.</summary>
    public void Quit() => IsQuitting = true;

    /// <summary>Exits without saving and shows the player the reason. Only the first call has an effect.</summary>
    public void Fail(Exception reason) => Failure ??= reason;

    /// <summary>Deletes the temporary data folder, if one was created.</summary>
    internal void Close()
    {
        if (temporaryFolder is not null) SafeFile.DeleteFolder(temporaryFolder);
    }

    /// <summary>Called with the bounds of the text field when text input starts, and with null when it ends.</summary>
    protected virtual void OnTextInputChanged(Area? field) { }

    protected virtual void OnOpenAddress(Uri address) { }
}
