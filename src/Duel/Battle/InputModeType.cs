namespace Kelthorn.Battle;

public enum InputModeType
{
    Simple = 0,
    Doll = 1,
    FreeShooting = 2,
    Training = 3,
}
