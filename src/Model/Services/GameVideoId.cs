namespace Kelthorn.Services;

public enum GameVideoId
{
    None = 0,
    BattlePassSeason1 = 1,
}
