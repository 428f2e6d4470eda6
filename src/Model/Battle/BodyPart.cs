namespace Kelthorn.Battle;

public enum BodyPart
{
    None = -1,
    Leg = 0,
    Hip = 1,
    Spine1 = 2,
    Spine2 = 3,
    Spine3 = 4,
    Head = 5,
    Shoulder = 6,
    Forearm = 7,
}
