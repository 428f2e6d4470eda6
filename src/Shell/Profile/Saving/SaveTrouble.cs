using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>Tells the player what is wrong with saving, and what to do.</summary>
public static class SaveTrouble
{
    /// <summary>Part of an error's text when there is no room left. The error popup knows it.</summary>
    public const string DiskFull = SafeFile.DiskFull;

    /// <summary>Sentences of the error popup, each with a file or folder in it.</summary>
    internal const string Unsaved = "lbl_error_unsaved", UnreadableCopy = "lbl_error_cloudsave";

    /// <param name="what">An error's text, or one of the sentences and its place.</param>
    internal static IEnumerator Tell(params object[] what) => Show(OverlayPopupType.Error, what);

    /// <summary>The copy of another machine has taken the place of this one's profile.</summary>
    internal static IEnumerator TellPlayedElsewhere() => Show(OverlayPopupType.PlayedElsewhere);

    /// <summary>Waits for a page that the popup can lie on: not while the game starts, and not in the middle of a duel.</summary>
    private static IEnumerator Show(OverlayPopupType type, params object[] what)
    {
        while (SceneLoader.CurrentScene != SceneId.Start || !UITransitionEffect.Exists || UITransitionEffect.I is not { IsShown: false, IsPlaying: false }) yield return null;
        OverlayPopupController.I.ShowPopup(type, what);
    }
}
