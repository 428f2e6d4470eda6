namespace Kelthorn.Rewards;

/// <summary>Reason for a reward. Determines the title of the <see cref="ReceiveRewardPopup"/>.</summary>
public enum ReceiveRewardMode
{
    None = 0,

    /// <summary>The player has bought enough chests of one type to reach a milestone.</summary>
    ChestMilestone = 1,
}
