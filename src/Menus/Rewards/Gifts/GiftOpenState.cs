namespace Kelthorn.Rewards;

public enum GiftOpenState
{
    NotStarted = 0,
    InProgress = 1,
    Ready = 2,
}
