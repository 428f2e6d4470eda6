using System.Collections;
using Kelthorn.App;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>Tells the player what is wrong with saving.</summary>
public static class SaveTrouble
{
    /// <summary>Part of an error's text when there is no room left. The error popup knows it, like the next.</summary>
    public const string DiskFull = "Disk full";

    /// <summary>A saved game can't be read.</summary>
    public const string Unreadable = "Unreadable save";

    internal static void Tell(string text)
    {
        if (!OverlayPopupController.Exists) return;
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Error, text);
    }

    /// <summary>Found out while the game starts, but told when there is a page that the popup can lie on.</summary>
    internal static IEnumerator TellUnreadable()
    {
        while (SceneLoader.CurrentScene is SceneId.EntryPoint or SceneId.SceneLoader || !UITransitionEffect.Exists || UITransitionEffect.I is not { IsShown: false, IsPlaying: false })
            yield return null;
        Tell(Unreadable);
    }
}
