using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>Shows popups that tell the player about problems with saved games and what to do about them.</summary>
public static class SaveTrouble
{
    /// <summary>Text that identifies a full disk in exception messages. The error popup checks for it.</summary>
    public const string DiskFull = SafeFile.DiskFull;

    /// <summary>Localisation key of the message shown when the game can't write its save files.</summary>
    internal const string UnsavedKey = "lbl_error_unsaved";

    /// <summary>Localisation key of the message shown when the cloud copy of the profile can't be read.</summary>
    internal const string UnreadableCopyKey = "lbl_error_cloudsave";

    /// <summary>Shows the error popup as soon as the menus are visible.</summary>
    /// <param name="args">
    /// Either an exception message, or a localisation key followed by the file or folder to insert into the text.
    /// </param>
    internal static IEnumerator ShowError(params object[] args) => Show(OverlayPopupType.Error, args);

    /// <summary>Tells the player that progress from another machine has replaced the local profile.</summary>
    internal static IEnumerator ShowPlayedElsewhere() => Show(OverlayPopupType.PlayedElsewhere);

    /// <summary>Shows a popup as soon as the menus are visible. Waits for start-up, battles and transitions to end.</summary>
    private static IEnumerator Show(OverlayPopupType type, params object[] args)
    {
        while (SceneLoader.CurrentScene != SceneId.Start
            || !UITransitionEffect.Exists
            || UITransitionEffect.I is not { IsShown: false, IsPlaying: false })
        {
            yield return null;
        }
        OverlayPopupController.I.ShowPopup(type, args);
    }
}
