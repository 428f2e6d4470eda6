namespace Kelthorn.Texts;

/// <summary>
/// The languages of the game; the names end the names of their tables. A new one also has a line in <see cref="Localization"/>. Stored as a number: never change one.
/// </summary>
public enum LangType
{
    En = 0,
    Ru = 1,
    Fr = 2,
    De = 3,
    It = 4,
    Pl = 5,
    Br = 6,
    Pt = 7,
    Es = 8,
    Tr = 9,
    Zh = 10,
    Ja = 11,
    Ko = 12,
    By = 13,
    Uk = 14,
    Hi = 15,
    None = 10000,
}
