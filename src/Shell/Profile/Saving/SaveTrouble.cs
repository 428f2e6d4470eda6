using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>Tells the player about problems with saved games, and what to do about them.</summary>
public static class SaveTrouble
{
    /// <summary>Text that an exception message contains if the disk is full. The error popup looks for it.</summary>
    public const string DiskFull = SafeFile.DiskFull;

    /// <summary>Text key for the message that the game can't save to its folder.</summary>
    internal const string UnsavedKey = "lbl_error_unsaved";

    /// <summary>Text key for the message that the cloud copy can't be read.</summary>
    internal const string UnreadableCopyKey = "lbl_error_cloudsave";

    /// <summary>Shows the error popup as soon as the menus are visible.</summary>
    /// <param name="args">Either the message of an exception, or a text key and the file or folder to insert into that text.</param>
    internal static IEnumerator ShowError(params object[] args) => Show(OverlayPopupType.Error, args);

    /// <summary>Tells the player that progress from another machine has replaced the profile on this machine.</summary>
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
