using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>
/// Tells the player at start-up that their saved game couldn't be read, which profile the game uses instead, and where the damaged file is.
/// The message is stored in the preferences, because later starts no longer find the damaged file. It appears at every start until the
/// player confirms it.
/// </summary>
public sealed class UnreadableSaveNotice : IInitializableSystem
{
    /// <summary>Preferences key for the path of the damaged file. Only set until the player has confirmed the message.</summary>
    private const string FileKey = "UnreadableSave";

    /// <summary>Preferences key for the localisation key of the message.</summary>
    private const string MessageKey = "UnreadableSaveSentence";

    public string SystemName => "UnreadableSaveNotice";

    public bool IsInitialized { get; private set; }

    /// <summary>Whether the player still has to confirm the message.</summary>
    internal static bool IsDue => Preferences.Has(FileKey);

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    /// <summary>
    /// Shows the stored message, if any. The cloud copy has already been checked, so the message can say which profile the game uses.
    /// </summary>
    public void Initialize()
    {
        if (!IsDue)
        {
            IsInitialized = true;
            return;
        }

        if (SaveDataTransfer.I.IsCloudProfileApplied) Preferences.SetString(MessageKey, "lbl_error_copyplayed");
        OverlayPopupController.I.ShowPopup(
            OverlayPopupType.UnreadableSave, (Action)Confirm, Preferences.GetString(MessageKey), Preferences.GetString(FileKey));
    }

    /// <summary>Stores the message, so that <see cref="Initialize"/> shows it later during start-up.</summary>
    /// <param name="isOlderSaveUsed">
    /// Whether the game continues from an older save. Otherwise, the player has to start from scratch.
    /// </param>
    /// <param name="file">Path of the damaged file, which the player should keep in case somebody can repair it.</param>
    internal static void Schedule(bool isOlderSaveUsed, string file)
    {
        Preferences.SetString(FileKey, file);
        Preferences.SetString(MessageKey, isOlderSaveUsed ? "lbl_error_oldersave" : "lbl_error_saves");
        Preferences.Flush();
    }

    private void Confirm()
    {
        Preferences.Delete(FileKey);
        Preferences.Delete(MessageKey);
        Preferences.Flush();
        IsInitialized = true;
    }
}
