namespace Kelthorn.Ui;

public enum BackgroundKind
{
    Camp = 0,
    Arena = 1,
    Garage = 2,
    Shop = 3,
    ChestScreen = 4,
}
