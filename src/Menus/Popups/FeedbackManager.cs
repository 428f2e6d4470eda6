using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Has the player write a letter in his own mail program, and thanks him when he comes back from it.</summary>
public sealed class FeedbackManager : SingleBehaviour<FeedbackManager>
{
    /// <summary>Seconds in which nobody has written anything.</summary>
    private const float MinAbsenceSeconds = 10;

    private bool isMailOpened;
    private double? left;

    /// <summary>Empty as long as nobody reads letters.</summary>
    public static string Address => SettingsProvider.GetSupportSettings().Mail;

    public void SendFeedbackMail()
    {
        string subject = $"Kelthorn - {Platform.DeviceModel}, app {AppState.Version}";
        string body = $"Important information for us:\r\n{new string('-', 35)}\r\nDevice: {Platform.DeviceModel}\r\nID: {ProfileManager.GetPlayerId()}\r\n\r\n\r\n\r\n";
        Stage.Platform.OpenAddress($"mailto:{Address}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}");
        isMailOpened = true;
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    protected override void OnFrame()
    {
        if (!isMailOpened) return;
        if (!Stage.Platform.IsInFront) left ??= Time.UnscaledNow;
        else if (left is { } start)
        {
            (isMailOpened, left) = (false, null);
            if (Time.UnscaledNow - start >= MinAbsenceSeconds) OverlayPopupController.I.ShowPopup(OverlayPopupType.Feedback);
        }
    }
}
