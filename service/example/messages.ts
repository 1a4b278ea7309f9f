import type { Message } from '../activities/messages'
import { type User, users } from '../users'
import { type Example, HOUR } from './example'
import { FILES } from './files'
import { type Line, type Lines, relatedBy, UNKNOWN_NUMBER } from './lines'

interface Turn {
  /** Reminders are sent by no user. */
  by: 'user' | 'customer' | 'reminder'
  content?: string
  files: (keyof typeof FILES)[]
}

const said =
  (by: Turn['by']) =>
  (content?: string, ...files: Turn['files']): Turn => ({ by, content, files })
const [we, they, reminder] = [said('user'), said('customer'), said('reminder')]

/** The last turn of each is the newest, and has both text and files. */
const TALKS: readonly (readonly Turn[])[] = [
  [
    we('The chairs have left our workshop and should be with you on Thursday.'),
    they('Great! Who carries them up? We are on the third floor, and the lift is out of order again.'),
    we('Our two best people. Please keep the yard free from 8:00 to 9:00.'),
    they('The yard is free. The porter has the key, but only until four.'),
    they('All here! One armrest has a life of its own, though.', 'Armrest.mp4'),
    we('Oh dear, I am sorry! A new one is in tomorrow’s post.'),
    they('It is here. How do we get the old one off?'),
    we('It takes two minutes, and no tools but a coin:', 'New armrest.gif', 'New armrest, step by step.txt'),
  ],
  [
    they('Is this the grey felt panel or the green one?', 'Felt panel.jpeg'),
    we('The green one. In daylight it looks a little lighter.'),
    they('Then twelve of the green ones, please.'),
    we('Noted. They take three weeks.'),
    they('Three weeks?!\n\nThe studio opens in two. Is there really nothing you can do?'),
    we('I have talked to the workshop: eight in two weeks, and four a week later. Is that all right?'),
    they('You have saved us. The order, and some wishes of our bookkeeper:', 'Order.pdf', 'README'),
  ],
  [
    reminder('Your lamps are on their way. The driver rings half an hour before he is with you.'),
    they('He rang, he came, he left. But that is 11 lamps, and we have 12 desks.'),
    we('You are right, the twelfth still stands here. I bring it myself on my way home.'),
    they('Really? There will be cake.'),
    we('Then I am there at five.'),
    they('👍'),
    they('Before you come: would a sofa fit below the window?', 'Büro.jpg', 'Floor plan.png'),
  ],
  [
    we('Hello! It is a year since your tables came. Is there anything that wobbles, squeaks or sticks?'),
    they('Nothing at all. We even danced on one.'),
    we('That is what they are made for. If you need more of them: the old price holds until Friday.'),
    they('What would four more cost, with the top that folds?'),
    we('The same as the last ones. Delivery is on us.', 'Quote 118.2 final.pdf'),
    they('I have to ask the board. They meet on Monday.'),
    they('The board says yes! Signed:', 'Order.pdf'),
  ],
  [
    they('Hello! We saw your Rise desks at the fair. Do they fit through a door of 80 cm?'),
    we('Good morning! Yes: the top comes off with four screws. We put them together in your rooms.'),
    they('Perfect. This is one of ours:', 'Büro.jpg'),
    we('Thank you. For the quote I need:\n- the number of desks\n- oak or lino\n- the day you move in'),
    they('32, lino, and we move on the first.'),
    reminder('Your visit to our showroom is tomorrow at 10:00. The goods lift is on the left.'),
    they(undefined, 'Voice message.mp3'),
    we('Here is the quote, and where the desks would stand.', 'Quote 118.2 final.pdf', 'Floor plan.png'),
  ],
]

/** What the writers and the users send one another, made when somebody first asks for messages. */
export function addMessages(example: Example, { writers }: Lines, count = 0): void {
  example.account.addLater(['message'], () => {
    for (const [index, line] of writers.entries()) {
      // The first one has talked about everything.
      const talk = index === 0 ? longTalk(count) : (TALKS[index % TALKS.length] ?? [])
      for (const [place, turn] of talk.entries()) {
        const turnsAgo = talk.length - 1 - place
        // Three turns a day, a quarter of an hour apart.
        const hoursAgo = 1 + index + Math.floor(turnsAgo / 3) * 24 + (turnsAgo % 3) / 4
        // Asha and Ravi take turns.
        const user = users[index % 2] as User
        example.account.add('message', messageFrom(turn, line, user, hoursAgo, example))
      }
    }
  })
}

function longTalk(count: number): readonly Turn[] {
  const talk = TALKS.flat()
  while (talk.length < count) talk.push(...TALKS.flat())
  return talk
}

function messageFrom(
  { by, content, files }: Turn,
  line: Line,
  user: User,
  hoursAgo: number,
  { account, ago }: Example,
): Message {
  const phoneNumber = line.phoneNumber || UNKNOWN_NUMBER
  const [ours] = user.phoneNumbers.map(({ dialCode, value }) => dialCode + value)
  const isIncoming = by === 'customer'
  const [senderNumber = '', recipientNumber = ''] = isIncoming ? [phoneNumber, ours] : [ours, phoneNumber]
  return {
    id: account.nextId(),
    direction: isIncoming ? 'incoming' : 'outgoing',
    content,
    sentAt: ago(hoursAgo * HOUR),
    medium: by === 'reminder' ? 'SMS' : 'WhatsApp',
    status: isIncoming ? 'Received' : 'Delivered',
    senderNumber,
    recipientNumber,
    ownerId: by === 'reminder' ? undefined : user.id,
    relatedTo: relatedBy({ ...line, phoneNumber }, account),
    attachments: files.map((fileName) => ({ id: account.nextId(), fileName, content: FILES[fileName] })),
  }
}
