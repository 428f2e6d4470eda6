using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>
/// Tells the player that his saved game couldn't be read, what he plays instead and where the file is. It comes before he can play, and at each start until he has
/// read it: the next game that is saved is well again and knows nothing of it.
/// </summary>
public sealed class UnreadableSaveNotice : IInitializableSystem
{
    private const string File = "UnreadableSave", Sentence = "UnreadableSaveSentence";

    public string SystemName => "UnreadableSaveNotice";

    public bool IsInitialized { get; private set; }

    internal static bool IsDue => Preferences.Has(File);

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    /// <summary>Now the copy was looked at, so it is certain what is played.</summary>
    public void Initialize()
    {
        if (!IsDue)
        {
            IsInitialized = true;
            return;
        }
        if (SaveDataTransfer.I.IsCloudProfileApplied) Preferences.SetString(Sentence, "lbl_error_copyplayed");
        OverlayPopupController.I.ShowPopup(OverlayPopupType.UnreadableSave, (Action)Confirm, Preferences.GetString(Sentence), Preferences.GetString(File));
    }

    /// <param name="isOlderPlayed">Else a new player begins.</param>
    /// <param name="file">What he keeps for whoever helps him.</param>
    internal static void Leave(bool isOlderPlayed, string file)
    {
        Preferences.SetString(File, file);
        Preferences.SetString(Sentence, isOlderPlayed ? "lbl_error_oldersave" : "lbl_error_saves");
        Preferences.Flush();
    }

    private void Confirm()
    {
        Preferences.Delete(File);
        Preferences.Delete(Sentence);
        Preferences.Flush();
        IsInitialized = true;
    }
}
