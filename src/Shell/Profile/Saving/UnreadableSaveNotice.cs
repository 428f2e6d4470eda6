using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>
/// Tells the player at start-up that their saved game couldn't be read, what they are playing instead, and where the damaged file is. The
/// message is stored and appears at every start until the player has confirmed it, because later starts don't find the damaged file any
/// more.
/// </summary>
public sealed class UnreadableSaveNotice : IInitializableSystem
{
    /// <summary>Preferences key for the path of the damaged file. Only set until the player has confirmed the message.</summary>
    private const string File = "UnreadableSave";

    /// <summary>Preferences key for the text key of the message.</summary>
    private const string Sentence = "UnreadableSaveSentence";

    public string SystemName => "UnreadableSaveNotice";

    public bool IsInitialized { get; private set; }

    /// <summary>Whether the player still has to confirm the message.</summary>
    internal static bool IsDue => Preferences.Has(File);

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    /// <summary>
    /// Shows the message if there is one. The cloud copy has already been checked at this point, so it is certain which profile is played.
    /// </summary>
    public void Initialize()
    {
        if (!IsDue)
        {
            IsInitialized = true;
            return;
        }

        if (SaveDataTransfer.I.IsCloudProfileApplied) Preferences.SetString(Sentence, "lbl_error_copyplayed");
        OverlayPopupController.I.ShowPopup(
            OverlayPopupType.UnreadableSave, (Action)Confirm, Preferences.GetString(Sentence), Preferences.GetString(File));
    }

    /// <summary>Stores the message, which <see cref="Initialize"/> shows later during start-up.</summary>
    /// <param name="isOlderPlayed">Whether the game continues from an older save. Otherwise, the player has to start again.</param>
    /// <param name="file">Path of the damaged file, which the player should keep in case somebody can repair it.</param>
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
