using System.Runtime.InteropServices;

namespace Kelthorn.Engine;

/// <summary>
/// What the machine offers beside picture, time, sound and input; see <see cref="Stage.Platform"/>. The program supplies the real one. This one
/// serves where there is no window: it remembers what it was asked for.
/// </summary>
public class Platform
{
    private string? dataFolder, temporaryFolder;

    /// <summary>Where the game may keep files. Without a window a fresh folder, which goes with the stage.</summary>
    public string DataFolder
    {
        get => dataFolder ??= temporaryFolder = Directory.CreateTempSubdirectory("kelthorn-").FullName;
        init => dataFolder = value;
    }

    public Preferences Preferences => field ??= new(DataFolder);

    /// <summary>Frames a second that the program aims at.</summary>
    public int FrameRate { get; set; } = 60;

    public virtual string Clipboard { get; set; } = "";

    public virtual bool IsFullScreen { get; set; }

    /// <summary>The player has the window before him. The game goes on in any case.</summary>
    public virtual bool IsInFront { get; set; } = true;

    public virtual SystemNotifications Notices { get; } = new();

    /// <summary>The mouse pointer is seen.</summary>
    public virtual bool ShowsPointer { get; set; } = true;

    /// <summary>Whether the keyboard writes text, which arrives as <see cref="InputEvent.Text"/>.</summary>
    public bool IsWriting { get; private set; }

    /// <summary>The last address that was handed to the system.</summary>
    public string? OpenedAddress { get; private set; }

    public bool IsQuitting { get; private set; }

    /// <summary>Why the program can't go on.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>The country that the system is set to, in two letters; "IV" if it says none.</summary>
    public virtual string Region => "IV";

    /// <summary>What is written on a button of the player's game pad; null if nobody knows.</summary>
    public virtual string? NameOfPadButton(int button) => null;

    /// <summary>Two players can have a game pad each.</summary>
    public virtual bool HasTwoPads => false;

    /// <summary>The kind of machine; nothing that would tell two players apart.</summary>
    public static string DeviceModel => $"{RuntimeInformation.OSDescription} {RuntimeInformation.OSArchitecture}";

    /// <summary>From now on the keyboard writes text.</summary>
    /// <param name="field">Where on the screen it is written, in pixels, y up: an input method shows its choices beside it.</param>
    public void StartWriting(Area field)
    {
        IsWriting = true;
        OnWriting(field);
    }

    public void StopWriting()
    {
        if (!IsWriting) return;
        IsWriting = false;
        OnWriting(null);
    }

    /// <summary>Hands a web or mail address to the system; refuses all others, which could start programs.</summary>
    public void OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto"))
        {
            Log.Error($"Only web and mail addresses can be opened, not \"{address}\".");
            return;
        }
        OpenedAddress = address;
        OnOpen(uri);
    }

    /// <summary>What <see cref="ChooseFolder"/> brings where there is no window.</summary>
    public string? ChosenFolder { get; set; }

    /// <summary>Has the player choose a folder in the system's own dialog.</summary>
    /// <param name="former">Where it begins; empty for the system's choice.</param>
    /// <returns>The folder once he has; an empty name if he chose none; null where the system has no such dialog. It may end on another thread.</returns>
    public virtual Task<string?> ChooseFolder(string former) => Task.FromResult(ChosenFolder);

    /// <summary>Puts the window before all others.</summary>
    public virtual void ComeForward() => IsInFront = true;

    /// <summary>Has each picture wait for the screen so many times; 0 is not at all.</summary>
    /// <returns>False where no graphics card draws: then there is nothing to wait for.</returns>
    public virtual bool SetVerticalSync(int count) => false;

    /// <summary>Saves and ends the program, as closing its window does.</summary>
    public void Quit() => IsQuitting = true;

    /// <summary>Ends the program without saving, and has the player told why. The first reason counts.</summary>
    public void Fail(Exception reason) => Failure ??= reason;

    internal void Close()
    {
        if (temporaryFolder is not null) SafeFile.RemoveFolder(temporaryFolder);
    }

    protected virtual void OnWriting(Area? field) { }

    protected virtual void OnOpen(Uri address) { }
}
