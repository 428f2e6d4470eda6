using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Profile;

/// <summary>
/// Tells the player at start-up that their saved game couldn't be read, what they are playing instead, and where the damaged file is. The
/// message is stored, because later starts don't find the damaged file any more. It appears at every start until the player has confirmed
/// it.
/// </summary>
public sealed class UnreadableSaveNotice : IInitializableSystem
{
    /// <summary>Preferences key for the path of the damaged file. Only set until the player has confirmed the message.</summary>
    private const string FileKey = "UnreadableSave";

    /// <summary>Preferences key for the text key of the message.</summary>
    private const string MessageKey = "UnreadableSaveSentence";

    public string SystemName => "UnreadableSaveNotice";

    public bool IsInitialized { get; private set; }

    /// <summary>Whether the player still has to confirm the message.</summary>
    internal static bool IsDue => Preferences.Has(FileKey);

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    /// <summary>
    /// Shows the message if there is one. By now, the cloud copy has been checked, so the game knows which profile it continues with.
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

    /// <summary>Stores the message, which <see cref="Initialize"/> shows later during start-up.</summary>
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
