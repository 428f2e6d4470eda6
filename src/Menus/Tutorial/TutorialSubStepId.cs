namespace Kelthorn.Tutorial;

/// <summary>IDs of the tutorial's lessons, in order. Some lessons share an ID.</summary>
public enum TutorialSubStepId
{
    sub_1_begin = 0,
    sub_2_begin = 1,
    sub_3_begin = 2,
    sub_4_begin = 3,
    sub_5_begin = 4,
    sub_6_begin = 5,
    sub_7_begin = 6,
    sub_8_begin = 7,
    sub_9_begin = 8,
    sub_10_begin = 9,
    sub_11_begin = 10,
    sub_12_begin = 11,
    sub_13_begin = 12,
    sub_14_begin = 13,
    sub_15_begin = 14,
    sub_16_begin = 15,
    sub_17_begin = 16,
    sub_18_begin = 17,
    sub_19_begin = 18,
    sub_20_begin = 19,
    sub_21_begin = 20,
    sub_22_begin = 21,
}
