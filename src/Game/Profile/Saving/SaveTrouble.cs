using System.Collections;
using Kelthorn.App;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>Tells the player what is wrong with saving. The error popup gets a text from which it knows what to say.</summary>
public static class SaveTrouble
{
    /// <summary>Part of the text when there is no room left: lbl_error_diskfull.</summary>
    public const string DiskFull = "Disk full";

    /// <summary>The text when a saved game can't be read: lbl_error_saves.</summary>
    public const string Unreadable = "Unreadable save";

    internal static void Tell(string text) => OverlayPopupController.I.ShowPopup(OverlayPopupType.Error, text);

    /// <summary>Found out while the game starts, but told when there is a page that the popup can lie on.</summary>
    internal static IEnumerator TellUnreadable()
    {
        while (SceneLoader.CurrentScene is SceneId.EntryPoint or SceneId.SceneLoader || !UITransitionEffect.Exists || UITransitionEffect.I is not { IsShown: false, IsPlaying: false })
            yield return null;
        Tell(Unreadable);
    }
}
