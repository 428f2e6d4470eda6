using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Opens the player's mail program for a message to the developers, and thanks the player afterwards.</summary>
public sealed class FeedbackManager : SingleBehaviour<FeedbackManager>
{
    /// <summary>
    /// Minimum time that the player must spend away from the game to be thanked, in seconds. Anything shorter isn't enough to write a
    /// message.
    /// </summary>
    private const float MinAbsenceSeconds = 10;

    private bool isMailOpened;

    /// <summary>
    /// When the player switched from the game to the mail program, as a <see cref="Time.UnscaledNow"/> value. Null if they haven't.
    /// </summary>
    private double? awaySince;

    /// <summary>The developers' email address, or an empty string if there is none.</summary>
    public static string Address => SettingsProvider.GetSupportSettings().Mail;

    public void SendFeedbackMail()
    {
        string subject = $"Kelthorn - {Platform.DeviceModel}, app {AppState.Version}";
        string line = new('-', 35);
        string body = $"Important information for us:\r\n{line}\r\nDevice: {Platform.DeviceModel}\r\nID: {ProfileManager.GetPlayerId()}\r\n\r\n\r\n\r\n";
        Stage.Platform.OpenAddress($"mailto:{Address}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}");
        isMailOpened = true;
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    protected override void OnFrame()
    {
        if (!isMailOpened) return;
        if (!Stage.Platform.HasFocus) awaySince ??= Time.UnscaledNow;
        else if (awaySince is { } start)
        {
            isMailOpened = false;
            awaySince = null;
            if (Time.UnscaledNow - start >= MinAbsenceSeconds)
                OverlayPopupController.I.ShowPopup(OverlayPopupType.Feedback);
        }
    }
}
