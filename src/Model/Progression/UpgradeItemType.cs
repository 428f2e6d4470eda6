/*
 * Names seven item kinds, numbered explicitly from 0 without gaps.
 */
namespace Kelthorn.Progression;

public enum UpgradeItemType
{
    Bow = 0,
    Arrows = 1,
    Quiver = 2,
    Shield = 3,
    Flag = 4,
    Force = 5,
    Heart = 6,
}
